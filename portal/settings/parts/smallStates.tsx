/** In place of a skeleton, where a card waits for one line only. */
export const LoadingText = ({ children }: { children: string }) => (
  <p role="status" className="text-compact text-muted">
    {children}
  </p>
)

/** For a failed reading inside a card, which has no room for the usual box. */
export const SMALL_STATE = 'min-h-0 justify-items-start p-0 text-left'

/** For a list inside a card that has no entries. */
export const EmptyText = ({ children }: { children: string }) => (
  <p className="rounded-control bg-soft px-3 py-2.5 text-compact text-muted">{children}</p>
)
