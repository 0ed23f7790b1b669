import { createContext, type ReactNode, use } from 'react'
import { createPortal } from 'react-dom'
import { FailedLine } from '#kit/actions/FailedLine.tsx'
import { NoticeIcon } from '#locale/brivokUiIcons.ts'
import type { QueryState } from '../../shared/page/queryState.ts'

/** The element for messages in the page's sticky bar. */
export const NoticeContainer = createContext<HTMLElement | null>(null)

/** Shows the result of a tab's action in the sticky bar, so that it is visible however far the user has scrolled. */
export function BarNotice({ children }: { children: ReactNode }) {
  const container = use(NoticeContainer)
  return container ? createPortal(children, container) : children
}

/** A warning about the displayed data. */
export function BooksNotice({ children }: { children: ReactNode }) {
  return (
    <p role="alert" className="flex items-start gap-2 rounded-control bg-warn-soft px-3 py-2 text-compact text-warn">
      <NoticeIcon className="mt-px size-4" />
      <span>{children}</span>
    </p>
  )
}

/** Shows the error of a failed query whose data is not needed for the rest of the screen. */
export function QueryFailure({ query, lead }: { query: QueryState; lead: string }) {
  if (!query.error || query.isFetching) return null
  return <FailedLine lead={lead} error={query.error} onRetry={query.refetch} />
}
