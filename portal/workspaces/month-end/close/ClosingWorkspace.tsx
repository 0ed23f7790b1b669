/*
 * Chooses between three views of the monthly close. With a summary, it displays the progress, the
 * inbox of decisions and a card for each area; without one, a plain list of findings or a message
 * that there are none. The decisions are queried here and passed to the inbox, because the
 * progress may need their percentage as well.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import type { CloseData, CloseFinding, CloseSummary } from '#core/api/closeRecords.ts'
import { Card, CardTitle } from '#core/ui/Card.tsx'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { AlertCircleIcon, ConfirmIcon } from '#locale/brivokUiIcons.ts'
import { monthEndTexts } from '#locale/texts/monthEnd.ts'
import { useTexts } from '#locale/translate.ts'
import { dataUnlessFailed } from '../../shared/page/queryState.ts'
import { decisionsQuery } from './autopilotApi.ts'
import { CloseAreaCard, type SeverityFilter } from './CloseAreaCard.tsx'
import { DecisionInbox } from './DecisionInbox.tsx'
import { FindingRow } from './FindingRow.tsx'
import { ReadinessCard } from './ReadinessCard.tsx'

function ContinuousClose({ summary }: { summary: CloseSummary }) {
  const decisions = useQuery(decisionsQuery)
  // Kept here because the readiness card sets it and the area cards apply it. The inbox has its
  // own views and ignores it.
  const [filter, setFilter] = useState<SeverityFilter>('todos')
  // `??` skips only null and undefined, so a summary with 0 stays at 0 even if the inbox says 60.
  // While the decisions are loading or have failed, a summary without a percentage falls back to
  // 100 or 0, depending on whether the month is ready.
  const percent =
    summary.porcentaje_cierre ??
    dataUnlessFailed(decisions)?.resumen?.porcentajeCierre ??
    (summary.listo_para_cerrar ? 100 : 0)
  return (
    <div className="@container flex flex-col gap-4">
      <ReadinessCard summary={summary} percent={percent} filter={filter} onFilter={setFilter} />
      <ErrorBoundary>
        <DecisionInbox decisions={decisions} />
      </ErrorBoundary>
      <div className="grid @2xl:grid-cols-2 @5xl:grid-cols-3 grid-cols-1 gap-4">
        {summary.areas.map((area) => (
          <ErrorBoundary key={area.id}>
            <CloseAreaCard area={area} filter={filter} />
          </ErrorBoundary>
        ))}
      </div>
    </div>
  )
}

const FindingList = ({ findings }: { findings: CloseFinding[] }) => (
  <Card className="px-4.5 py-2">
    <ul className="divide-y divide-line/60">
      {findings.map((finding, index) => (
        <FindingRow key={index} finding={finding} icon={AlertCircleIcon} />
      ))}
    </ul>
  </Card>
)

function NoFindings() {
  const t = useTexts(monthEndTexts)
  return (
    <Card className="grid justify-items-center gap-1 px-4.5 py-8 text-center">
      <span className="mb-2 grid size-10 place-items-center rounded-full bg-ok-soft text-ok">
        <ConfirmIcon className="size-5" />
      </span>
      <CardTitle className="whitespace-normal">{t('w.close_ok')}</CardTitle>
      <p className="text-muted text-note">{t('close.all_clear')}</p>
    </Card>
  )
}

/**
 * The query is inside `ContinuousClose`, so without a summary no decisions are requested. A
 * missing list of findings and an empty one are treated alike.
 */
export function ClosingWorkspace({ d: payload }: { d: CloseData }) {
  if (payload.resumen_cierre) return <ContinuousClose summary={payload.resumen_cierre} />
  return payload.hallazgos?.length ? <FindingList findings={payload.hallazgos} /> : <NoFindings />
}
