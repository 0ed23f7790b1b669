import { use, useMemo, useState } from 'react'
import type { WidgetPoint } from '#core/api/widgetRecords.ts'
import { classNames } from '#core/ui/classNames.ts'
import { FailedLine } from '#kit/actions/FailedLine.tsx'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { EmptyState, FailedState, useRetryFailedQueries } from '#kit/loading/ScreenState.tsx'
import { WidgetSkeleton } from '#kit/loading/WidgetSkeleton.tsx'
import { hasOwnHeader, neverUsesPeriod } from '#kit/sections/kindTraits.ts'
import { SectionFilterContext, useHideSectionPeriod } from '#kit/sections/SectionFilterContext.ts'
import { businessToday } from '#locale/calendar.ts'
import { templateTexts } from '#locale/texts/templates.ts'
import { useTexts } from '#locale/translate.ts'
import { MonthNavigation, MonthTitle } from '../months/MonthHeading.tsx'
import { DisplayedFiltersContext } from '../notices.tsx'
import { WidgetBody } from '../WidgetBody.tsx'
import type { useWidgetData } from './useWidgetData.ts'

type Props = ReturnType<typeof useWidgetData> & {
  asTable: boolean
  preview: boolean
  interactive: boolean
  onPick: (point: WidgetPoint) => void
}

function HideSectionPeriodFilter() {
  useHideSectionPeriod(true)
  return null
}

/**
 * If a workspace could not be loaded, keeps the section's period filter hidden. Otherwise the filter would appear,
 * reload the workspace and be hidden again, in an endless loop while the server fails.
 */
function KeepPeriodFilterHidden() {
  const [wasHidden] = useState(use(SectionFilterContext)?.periodHidden)
  return wasHidden && <HideSectionPeriodFilter />
}

/** Shows the widget below the card's header. Without data, shows a skeleton or the error. */
export function WidgetContent({ displayed, error, fetching, refetch, month, setMonth, ...view }: Props) {
  const { asTable, preview, interactive, onPick } = view
  const t = useTexts(templateTexts)
  const { widget, data, filters } = displayed
  const retry = useRetryFailedQueries(refetch)
  const resetKey = useMemo(() => [widget, data, asTable], [widget, data, asTable])
  // Show the month navigation even without data, so that the user can leave a month that failed to load.
  const monthHeader = month && (
    <div className="mb-3 flex flex-wrap items-center gap-3">
      <MonthNavigation mes={month} hoy={businessToday()} onMes={setMonth} />
      <MonthTitle mes={month} />
    </div>
  )
  const skeleton = (
    <>
      {!data && monthHeader}
      <WidgetSkeleton tipo={widget.tipo} variante={widget.fuente?.variante} />
      {neverUsesPeriod(widget) && <HideSectionPeriodFilter />}
    </>
  )

  if (!data && error) {
    return (
      <>
        {monthHeader}
        <FailedState error={error} onRetry={retry} className="flex-1" />
        {hasOwnHeader(widget) && <KeepPeriodFilterHidden />}
      </>
    )
  }
  if (!data) return preview ? <EmptyState className="flex-1">{t('tpl.preview_fail')}</EmptyState> : skeleton
  return (
    <>
      {error && <FailedLine error={error} onRetry={refetch} className="mb-3" />}
      <div
        aria-busy={fetching}
        inert={!interactive}
        className={classNames('min-w-0 flex-1 transition-opacity', fetching && 'opacity-65')}
      >
        <ErrorBoundary loading={skeleton} resetKey={resetKey}>
          <DisplayedFiltersContext value={filters}>
            <WidgetBody
              w={widget}
              d={data}
              asTable={asTable}
              preview={preview}
              filtros={filters}
              onMes={preview ? undefined : setMonth}
              onPick={preview ? undefined : onPick}
            />
          </DisplayedFiltersContext>
        </ErrorBoundary>
      </div>
    </>
  )
}
