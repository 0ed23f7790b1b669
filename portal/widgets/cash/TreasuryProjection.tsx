import type { SectionFilters } from '#core/api/boardRecords.ts'
import type { TreasuryProjectionData } from '#core/api/treasuryRecords.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { saveCsvFile } from '#kit/download.ts'
import { Segment, Segments } from '#kit/fields/Segments.tsx'
import { Refreshing, ScreenState, STANDALONE_CARD_IF_FLAT } from '#kit/loading/ScreenState.tsx'
import { WidgetSkeleton } from '#kit/loading/WidgetSkeleton.tsx'
import { DownloadIcon } from '#locale/brivokUiIcons.ts'
import { financeTexts } from '#locale/texts/finance.ts'
import { useTexts } from '#locale/translate.ts'
import { ProjectionView } from './ProjectionView.tsx'
import { createProjectionCsv } from './projectionRules.ts'
import { HORIZONS, useCashProjection } from './useCashProjection.ts'

export function TreasuryProjection({
  d: payload,
  filtros,
}: {
  /** The widget's data. */
  d: TreasuryProjectionData
  filtros?: SectionFilters
}) {
  const t = useTexts(financeTexts)
  const { choice, choose, query, isUpToDate } = useCashProjection(payload, filtros?.plataforma)

  function download() {
    const { content, name } = createProjectionCsv(query.data, t)
    saveCsvFile(content, name)
  }

  return (
    <div className="@container">
      <div className="mb-3 flex flex-wrap items-center gap-2 print:hidden">
        <span aria-hidden="true" className="text-muted text-note">
          {t('cash.horizon')}
        </span>
        <Segments label={t('cash.horizon')} className="mr-auto">
          {HORIZONS.map((horizonte) => (
            <Segment key={horizonte} pressed={horizonte === choice.horizonte} onClick={() => choose({ horizonte })}>
              {`${horizonte} ${t('f.days')}`}
            </Segment>
          ))}
        </Segments>
        <Segments label={t('cash.grouping')}>
          {(['dia', 'semana'] as const).map((agrupar) => (
            <Segment key={agrupar} pressed={agrupar === choice.agrupar} onClick={() => choose({ agrupar })}>
              {t(`cash.${agrupar}`)}
            </Segment>
          ))}
        </Segments>
        <ActionButton type="button" size="sm" disabled={!isUpToDate} onClick={download}>
          <DownloadIcon />
          CSV
        </ActionButton>
      </div>
      <ScreenState query={query} loading={<WidgetSkeleton tipo="flujo_caja" />} className={STANDALONE_CARD_IF_FLAT}>
        {(caja) => (
          <Refreshing active={query.isFetching}>
            <ProjectionView caja={caja} />
          </Refreshing>
        )}
      </ScreenState>
    </div>
  )
}
