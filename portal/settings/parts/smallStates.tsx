/** A loading message for a card whose content is so short that a skeleton would be too large. */
export const LoadingText = ({ children }: { children: string }) => (
  <p role="status" className="text-compact text-muted">
    {children}
  </p>
)

/** Classes for `ScreenState` inside a card, which has no room for the usual error box. */
export const SMALL_STATE = 'min-h-0 justify-items-start p-0 text-left'

/** A text in place of an empty list inside a card. */
export const EmptyListNote = ({ children }: { children: string }) => (
  <p className="rounded-control bg-soft px-3 py-2.5 text-compact text-muted">{children}</p>
)
