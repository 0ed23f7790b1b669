/*
 * Decides what stands in the report's place, checking in a fixed order: an available report, then
 * loading, then failure.
 */
import type { ReactNode } from 'react'
import { ActionButton } from '#core/ui/Button.tsx'
import { Card } from '#core/ui/Card.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { PageSkeleton } from '#kit/loading/PageSkeleton.tsx'
import { FailedState } from '#kit/loading/ScreenState.tsx'
import { TableSkeleton } from '#kit/loading/TableSkeleton.tsx'
import { NO_DATES } from './bankFilters.ts'
import type { BankReport } from './bankReport.ts'
import type { Banks } from './useBanksPage.ts'

type Props = {
  banks: Banks
  /** Whether the content is already inside a card. */
  bare?: boolean
  /**
   * A function instead of plain elements, so that the content is built only when there is a report
   * to read.
   */
  children: (report: BankReport) => ReactNode
}

/**
 * Shows the report, a loading state or an error. While new filters are loading, the previous report stays visible but
 * faded.
 */
export function ReportState({ banks: { report, list, filters }, bare, children }: Props) {
  if (report) {
    const isPreviousData = list.isPlaceholderData
    return (
      <div
        aria-busy={isPreviousData}
        className={classNames('min-w-0 transition-opacity', isPreviousData && 'opacity-65')}
      >
        {children(report)}
      </div>
    )
  }
  // A retry shows the skeleton again, because a running request outweighs the earlier error.
  if (!list.error || list.isFetching) return bare ? <TableSkeleton /> : <PageSkeleton />
  // The button to reset the dates appears only if the user chose one on the page. Dates that come
  // from the section alone do not show it.
  const failure = (
    <FailedState error={list.error} onRetry={list.refetch} retryLabel="Volver a intentar">
      {(filters.values.desde || filters.values.hasta) && (
        <ActionButton type="button" onClick={() => filters.change(NO_DATES)}>
          Restablecer fechas
        </ActionButton>
      )}
    </FailedState>
  )
  return bare ? failure : <Card>{failure}</Card>
}
