import { createContext, type ReactNode, use } from 'react'
import { createPortal } from 'react-dom'
import { FailedLine } from '#kit/actions/FailedLine.tsx'
import { NoticeIcon } from '#locale/brivokUiIcons.ts'
import type { QueryState } from '../../shared/page/queryState.ts'

/** A place in the bar that stays at the top of the page. */
export const NoticeContainer = createContext<HTMLElement | null>(null)

/** How a tab's action went, in sight however far down its row is. It leaves with its tab. */
export function BarNotice({ children }: { children: ReactNode }) {
  const container = use(NoticeContainer)
  return container ? createPortal(children, container) : children
}

/** A warning about what is shown. */
export function BooksNotice({ children }: { children: ReactNode }) {
  return (
    <p role="alert" className="flex items-start gap-2 rounded-control bg-warn-soft px-3 py-2 text-compact text-warn">
      <NoticeIcon className="mt-px size-4" />
      <span>{children}</span>
    </p>
  )
}

/** For a reading without which the rest of the screen still stands. */
export function QueryFailure({ query, lead }: { query: QueryState; lead: string }) {
  if (!query.error || query.isFetching) return null
  return <FailedLine lead={lead} error={query.error} onRetry={query.refetch} />
}
