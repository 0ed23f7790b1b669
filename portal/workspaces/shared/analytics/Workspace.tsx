import { createContext, type ReactNode, type Ref } from 'react'
import { keepFocusNear } from '#base/keepFocusNear.ts'
import { Card } from '#core/ui/Card.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { FailedLine } from '#kit/actions/FailedLine.tsx'
import { EmptyState, FailedState } from '#kit/loading/ScreenState.tsx'
import { TableSkeleton } from '#kit/loading/TableSkeleton.tsx'
import { TopProgressBar } from '#kit/loading/TopProgressBar.tsx'
import { analyticsTexts } from '#locale/texts/analytics.ts'
import { useTexts } from '#locale/translate.ts'
import type { WorkspaceSource } from './data/useWorkspaceData.ts'

/** Where the widget has no frame, the cards stand on the section's grey page. */
export const ON_THE_PAGE = 'in-data-flat:**:data-card:border-transparent in-data-flat:**:data-card:shadow-card'
const STACK = 'grid grid-cols-1 gap-3.5 @3xl:gap-4.5 low:gap-2.5'

export const PreviewContext = createContext(false)

type PartProps<Data extends object> = { source: WorkspaceSource<Data>; children: (data: Data) => ReactNode }

/** The column in which a workspace's cards stand. Widths inside follow it (`@3xl:`), not the window. */
export function Workspace({ source, children }: { source: WorkspaceSource<object>; children: ReactNode }) {
  const { data, error, isFetching, refetch, preview } = source
  return (
    <PreviewContext value={preview}>
      <div className={classNames('@container', ON_THE_PAGE)}>
        <div className={STACK}>
          {data && error && !isFetching && <FailedLine error={error} onRetry={refetch} />}
          {children}
        </div>
      </div>
    </PreviewContext>
  )
}

/** In place of a workspace that has no dataset at all. */
export const EmptyWorkspace = ({ children }: { children: ReactNode }) => (
  <div className={ON_THE_PAGE}>
    <Card>
      <EmptyState>{children}</EmptyState>
    </Card>
  </div>
)

/**
 * Figures, charts and alerts: faded while they are not current, and gone when their request has failed.
 * Isolated, as the list's card is, so that a change in one does not paint the other again.
 */
export function Overview<Data extends object>({
  source,
  children,
  className = STACK,
}: PartProps<Data> & { className?: string }) {
  const { data, isPreviousData, error } = source
  if (!data) return null
  return (
    <div
      aria-busy={isPreviousData}
      className={classNames('isolate transition-opacity', className, (isPreviousData || error) && 'opacity-65')}
    >
      {children(data)}
    </div>
  )
}

/** The part of a workspace that says why there is no data. `ListCard` has one; a workspace needs exactly one. */
export function WorkspaceBody<Data extends object>({ source, children }: PartProps<Data>) {
  const t = useTexts(analyticsTexts)
  const { data, error, isFetching, refetch, preview } = source
  if (data) {
    return (
      <Overview source={source} className="">
        {children}
      </Overview>
    )
  }
  if (preview) return <EmptyState>{t('an.preview')}</EmptyState>
  return error && !isFetching ? <FailedState error={error} onRetry={refetch} /> : <TableSkeleton />
}

type CardProps = {
  /** Rows of tabs, switches and chips. They stay through a failure, so that the choice can be taken back. */
  controls: ReactNode
  ref?: Ref<HTMLDivElement>
}

/** The main card: its controls, then the chosen view. */
export function ListCard<Data extends object>({ controls, ref, ...body }: PartProps<Data> & CardProps) {
  return (
    <Card ref={ref} className="relative isolate scroll-mt-48 overflow-clip">
      <TopProgressBar active={body.source.isFetching} className="absolute inset-x-0 top-0" />
      {/* A chip goes away with the filter that it clears. */}
      <div
        ref={keepFocusNear}
        className="grid grid-cols-1 gap-2.5 border-b p-3 low:gap-1 low:p-2 -outline-offset-2 print:hidden"
      >
        {controls}
      </div>
      {/* A row may lead to another view, and goes with its own. */}
      <div ref={keepFocusNear} className="-outline-offset-2 *:-outline-offset-2">
        <WorkspaceBody {...body} />
      </div>
    </Card>
  )
}
