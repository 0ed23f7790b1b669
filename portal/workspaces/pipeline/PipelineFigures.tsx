/*
 * Turns the pipeline's precomputed indicators into four cards: open amount, weighted forecast, won
 * amount and pending follow-ups. Amounts arrive in cents and are formatted in the currency that
 * comes with the same data, not in the one selected in the controls. The only sum made here is the
 * number of pending tasks.
 */
import { joinWithDots } from '#base/text.ts'
import type { CrmKpis, CrmWorkspaceData } from '#core/api/crm.ts'
import { ChartBarIcon, CheckIcon, ClockIcon, WalletIcon } from '#locale/brivokUiIcons.ts'
import { formatNumber } from '#locale/formatNumbers.ts'
import { FigureCard, FigureCards } from '#workspaces/shared/analytics/figures/FigureCards.tsx'
import { pluralize } from '#workspaces/shared/pluralize.ts'
import { formatAmount } from './pipelineRules.ts'

/**
 * Overdue tasks take priority, then those due today. With 2 overdue, 3 today and 4 upcoming, the
 * hint reads "2 vencidas · 3 para hoy" and leaves out the 4. With only upcoming tasks it says that
 * nothing is overdue, while the card's value still counts them.
 */
function formatFollowUps({ overdueTasks, todayTasks, upcomingTasks }: CrmKpis) {
  if (overdueTasks > 0) return `${formatNumber(overdueTasks)} vencidas · ${formatNumber(todayTasks)} para hoy`
  return todayTasks > 0
    ? `${formatNumber(todayTasks)} para hoy · ${formatNumber(upcomingTasks)} próximas`
    : 'Sin tareas vencidas'
}

export function PipelineFigures({ data: { kpis, moneda } }: { data: CrmWorkspaceData }) {
  // Either figure can be null. The checks below compare with null rather than test for truth, so a
  // real zero is still shown, such as a win rate of 0%.
  const { avgTicketCents, winRatePct } = kpis
  return (
    <FigureCards>
      <FigureCard
        label={`Pipeline abierto · ${moneda}`}
        icon={WalletIcon}
        value={formatAmount(kpis.openCents, moneda)}
        hint={pluralize(kpis.openCount, 'oportunidad activa', 'oportunidades activas')}
      />
      <FigureCard
        label="Forecast ponderado"
        icon={ChartBarIcon}
        value={formatAmount(kpis.weightedCents, moneda)}
        hint={
          avgTicketCents == null
            ? 'Según probabilidad por etapa'
            : `Ticket prom.: ${formatAmount(avgTicketCents, moneda)}`
        }
      />
      <FigureCard
        label={`Ganado · ${moneda}`}
        icon={CheckIcon}
        iconTone={kpis.wonCents > 0 ? 'ok' : undefined}
        value={formatAmount(kpis.wonCents, moneda)}
        hint={joinWithDots(
          `${formatNumber(kpis.wonCount)} ganadas`,
          winRatePct != null && `${formatNumber(winRatePct, 2)}% cierre`,
        )}
      />
      <FigureCard
        label="Seguimientos pendientes"
        icon={ClockIcon}
        iconTone={kpis.overdueTasks > 0 ? 'warn' : undefined}
        value={formatNumber(kpis.overdueTasks + kpis.todayTasks + kpis.upcomingTasks)}
        hint={formatFollowUps(kpis)}
      />
    </FigureCards>
  )
}
