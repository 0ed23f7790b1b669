/** Use it instead of a skeleton if a card waits for a single line. */
export const LoadingText = ({ children }: { children: string }) => (
  <p role="status" className="text-compact text-muted">
    {children}
  </p>
)

/** Classes for `ScreenState` inside a card, which has no room for the usual error box. */
export const SMALL_STATE = 'min-h-0 justify-items-start p-0 text-left'

/** Shown instead of an empty list inside a card. */
export const EmptyText = ({ children }: { children: string }) => (
  <p className="rounded-control bg-soft px-3 py-2.5 text-compact text-muted">{children}</p>
)
