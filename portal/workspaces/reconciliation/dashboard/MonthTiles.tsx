import { memo } from 'react'
import { joinWithDots } from '#base/text.ts'
import type { DashboardRun } from '#core/api/bankAccountingRecords.ts'
import { StatTile } from '#kit/page/StatTile.tsx'
import { FigureCards } from '#workspaces/shared/analytics/figures/FigureCards.tsx'
import { isFinished, type Progress } from '../totals.ts'
import { formatWholePercent } from '../useReconciliationTexts.ts'
import type { DashboardLabels } from './dashboardLabels.ts'
import { combinedProgress } from './progress.ts'

function describeUnmatched({ pendientes, propuestos, pendA, pendB }: Progress, labels: DashboardLabels) {
  const { t, count, sides } = labels
  if (pendientes) {
    return t.pair('{pendA} en {a} · {pendB} en {b}', '{pendA} in {a} · {pendB} in {b}', {
      ...sides,
      pendA: count(pendA),
      pendB: count(pendB),
    })
  }
  if (!propuestos) return labels.allReconciled
  return t.pair('Listo para confirmar ({n})', 'Ready to confirm ({n})', { n: count(propuestos) })
}

function describeMatched({ total, confirmados, propuestos, totalA, totalB }: Progress, labels: DashboardLabels) {
  const { t, count, sides } = labels
  if (propuestos) return joinWithDots(labels.confirmed(confirmados), labels.toConfirm(propuestos))
  return t.pair('de {total} mov. ({totalA} {a} · {totalB} {b})', 'of {total} items ({totalA} {a} · {totalB} {b})', {
    total: count(total),
    totalA: count(totalA),
    totalB: count(totalB),
    a: sides.a.toLowerCase(),
    b: sides.b.toLowerCase(),
  })
}

type Props = { runs: DashboardRun[]; month?: string; labels: DashboardLabels }

/** Shows the totals of the active month over all runs, regardless of the search. */
export const MonthTiles = memo(function MonthTiles({ runs, month, labels }: Props) {
  const { t, texts, count } = labels
  const all = combinedProgress(runs, month)
  return (
    <FigureCards>
      <StatTile label={texts.unitPlural} value={count(runs.length)} detail={texts.unitDetail} />
      <StatTile
        label={t.pair('Avance (mes activo)', 'Progress (active month)')}
        value={formatWholePercent(all.pctCruzado)}
        detail={month && joinWithDots(labels.longMonth(month), all.propuestos && labels.toConfirm(all.propuestos))}
        tone={isFinished(all) ? 'green' : 'amber'}
      />
      <StatTile
        label={t.pair('Sin cruzar (mes activo)', 'Unmatched (active month)')}
        value={count(all.pendientes)}
        detail={describeUnmatched(all, labels)}
        tone={all.pendientes ? 'rose' : 'green'}
      />
      <StatTile
        label={t.pair('Cruzados (mes activo)', 'Matched (active month)')}
        value={count(all.cruzados)}
        detail={describeMatched(all, labels)}
        tone="green"
      />
    </FigureCards>
  )
})
