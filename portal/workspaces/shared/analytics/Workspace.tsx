import { createContext, type ReactNode, type Ref } from 'react'
import { focusAncestorOnRemoval } from '#base/focusAncestorOnRemoval.ts'
import { Card } from '#core/ui/Card.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { FailedLine } from '#kit/actions/FailedLine.tsx'
import { EmptyState, FailedState } from '#kit/loading/ScreenState.tsx'
import { TableSkeleton } from '#kit/loading/TableSkeleton.tsx'
import { TopProgressBar } from '#kit/loading/TopProgressBar.tsx'
import { analyticsTexts } from '#locale/texts/analytics.ts'
import { useTexts } from '#locale/translate.ts'
import type { WorkspaceSource } from './data/useWorkspaceData.ts'

/** In a widget without a frame, the cards are directly on the gray page. Replace their borders with shadows. */
export const CARD_SHADOWS_IF_FLAT = 'in-data-flat:**:data-card:border-transparent in-data-flat:**:data-card:shadow-card'
const STACK = 'grid grid-cols-1 gap-3.5 @3xl:gap-4.5 low:gap-2.5'

export const PreviewContext = createContext(false)

type PartProps<Data extends object> = { source: WorkspaceSource<Data>; children: (data: Data) => ReactNode }

/**
 * Stacks the cards of a workspace. Inside, responsive widths such as `@3xl:` refer to this container, not to the
 * window.
 */
export function Workspace({ source, children }: { source: WorkspaceSource<object>; children: ReactNode }) {
  const { data, error, isFetching, refetch, preview } = source
  return (
    <PreviewContext value={preview}>
      <div className={classNames('@container', CARD_SHADOWS_IF_FLAT)}>
        <div className={STACK}>
          {data && error && !isFetching && <FailedLine error={error} onRetry={refetch} />}
          {children}
        </div>
      </div>
    </PreviewContext>
  )
}

/** Replaces a workspace that has no data at all. */
export const EmptyWorkspace = ({ children }: { children: ReactNode }) => (
  <div className={CARD_SHADOWS_IF_FLAT}>
    <Card>
      <EmptyState>{children}</EmptyState>
    </Card>
  </div>
)

/**
 * Shows figures, charts and alerts. They are faded while they belong to previous parameters, or if refreshing them has
 * failed. With `isolate`, the browser repaints this part and the list separately.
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

/**
 * Shows the data, or why there is none: loading, an error or a preview. Use this once in each workspace, either
 * directly or as part of a `ListCard`.
 */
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
  /**
   * Rows of tabs, switches and chips. They stay visible after an error, so that the user can undo the choice that
   * caused it.
   */
  controls: ReactNode
  ref?: Ref<HTMLDivElement>
}

/** The main card, with its controls above the chosen view. */
export function ListCard<Data extends object>({ controls, ref, ...body }: PartProps<Data> & CardProps) {
  return (
    <Card ref={ref} className="relative isolate scroll-mt-48 overflow-clip">
      <TopProgressBar active={body.source.isFetching} className="absolute inset-x-0 top-0" />
      {/* A chip disappears when it clears its filter, so focus must move to a control nearby. */}
      <div
        ref={focusAncestorOnRemoval}
        className="grid grid-cols-1 gap-2.5 border-b p-3 low:gap-1 low:p-2 -outline-offset-2 print:hidden"
      >
        {controls}
      </div>
      {/* Clicking a row may open another view, which removes the row, so focus must move to an element nearby. */}
      <div ref={focusAncestorOnRemoval} className="-outline-offset-2 *:-outline-offset-2">
        <WorkspaceBody {...body} />
      </div>
    </Card>
  )
}
