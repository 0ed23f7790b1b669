/*
 * Summarizes a portfolio of checks in four clickable cards and a strip of alerts. All numbers come
 * from the server's summary; nothing is counted here from single checks. Each click passes a
 * status name to onStatus, and the parent decides how to list those checks. The tones follow the
 * counts, so a card only warns if it has something to warn about.
 */
import type { Figure } from '#core/api/analyticRecords.ts'
import type { ChecksWorkspaceData } from '#core/api/checkRecords.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { AlertCircleIcon, AlertsIcon, CheckCircleIcon, ClockIcon, CollectionsIcon } from '#locale/brivokUiIcons.ts'
import { formatMoney, formatNumber } from '#locale/formatNumbers.ts'
import { AlertStrip } from '#workspaces/shared/analytics/figures/AlertStrip.tsx'
import { FigureCard, FigureCards } from '#workspaces/shared/analytics/figures/FigureCards.tsx'
import { areOnlyActiveChecksCounted } from './checkControls.ts'
import { type CheckTexts, useCheckTexts } from './checkLabels.ts'

/** Formats the total of some checks: 0 if there are none, or a dash if their amounts are unknown. */
const formatTotal = (amount: Figure, count: number) => formatMoney(amount ?? (count === 0 ? 0 : null))

/**
 * The separator has a span of its own, outside the one that forbids wrapping. A long hint can
 * therefore break between two counts but not inside one. children must be a single string, which
 * is why callers build texts such as "4 CPD" with a template.
 */
function FurtherCount({ ok, children }: { ok?: boolean; children: string }) {
  return (
    <>
      <span>{' · '}</span>
      <span className={ok ? 'whitespace-nowrap text-ok' : 'whitespace-nowrap'}>{children}</span>
    </>
  )
}

type Props = { data: ChecksWorkspaceData; onStatus: (status: string) => void }

/** Shows the four figures and the alerts. Clicking a figure or an alert lists its checks. */
export function ChecksOverview({ data: { resumen: summary, alertas }, onStatus }: Props) {
  const t = useCheckTexts()
  // Formats the number before it goes into the text. The key type is taken from CheckTexts, so a
  // key that doesn't exist is a type error.
  const formatCount = (key: Parameters<CheckTexts>[0], n: number) => t(key, { n: formatNumber(n) })
  // This sum is used only as a test for zero. The CPD and CC counts appear in the first card only
  // if no received or issued checks are counted, so the two ways of dividing the portfolio are
  // never mixed.
  const receivedAndIssued = summary.recibidos_n + summary.emitidos_n
  // Decides icon, tone and click target of the last card together. With no bounced checks the card
  // turns green and opens the paid ones, because a list of bounced checks would be empty.
  const hasBounced = summary.rechazados_n > 0
  // The first card adds its partial counts only if areOnlyActiveChecksCounted accepts the summary;
  // otherwise they could cover more checks than the active total beside them. It also formats its
  // amount directly, while the other three use formatTotal and show 0 when their count is 0. For
  // alerts, actionOf returns a handler for each alert, so onStatus runs on the click and not while
  // rendering.
  return (
    <>
      <FigureCards>
        <FigureCard
          label={t('chk.portfolio')}
          icon={CollectionsIcon}
          tone="accent"
          value={formatMoney(summary.activos_importe)}
          hint={
            <>
              <span>{formatCount('chk.n_checks', summary.activos_n)}</span>
              {areOnlyActiveChecksCounted(summary) && (
                <>
                  {summary.recibidos_n > 0 && (
                    <FurtherCount ok>{formatCount('chk.n_received', summary.recibidos_n)}</FurtherCount>
                  )}
                  {summary.emitidos_n > 0 && (
                    <FurtherCount>{formatCount('chk.n_issued', summary.emitidos_n)}</FurtherCount>
                  )}
                  {!receivedAndIssued && summary.cpd_n > 0 && (
                    <FurtherCount>{`${formatNumber(summary.cpd_n)} CPD`}</FurtherCount>
                  )}
                  {!receivedAndIssued && summary.cc_n > 0 && (
                    <FurtherCount>{`${formatNumber(summary.cc_n)} CC`}</FurtherCount>
                  )}
                </>
              )}
            </>
          }
          onClick={() => onStatus('activos')}
        />
        <FigureCard
          label={t('chk.due_in_a_week')}
          icon={ClockIcon}
          tone={summary.vencen_7d_n > 0 ? 'warn' : undefined}
          value={formatTotal(summary.vencen_7d_importe, summary.vencen_7d_n)}
          hint={
            <span className="flex flex-wrap items-center gap-1.5 *:-my-0.5">
              <span className="contents">{formatCount('chk.n_upcoming', summary.vencen_7d_n)}</span>
              {summary.vencen_hoy_n > 0 && <Pill tone="bad">{t('chk.n_today', { n: summary.vencen_hoy_n })}</Pill>}
              {summary.vencidos_sin_pagar_n > 0 && (
                <Pill tone="bad">{formatCount('chk.n_overdue', summary.vencidos_sin_pagar_n)}</Pill>
              )}
            </span>
          }
          onClick={() => onStatus('por_vencer')}
        />
        <FigureCard
          label={t('chk.awaiting')}
          icon={AlertCircleIcon}
          tone={summary.pendientes_n > 0 ? 'warn' : undefined}
          value={formatTotal(summary.pendientes_importe, summary.pendientes_n)}
          hint={t('chk.n_unconfirmed', { n: formatNumber(summary.pendientes_n) })}
          onClick={() => onStatus('pendientes')}
        />
        <FigureCard
          label={t('chk.bounced')}
          icon={hasBounced ? AlertsIcon : CheckCircleIcon}
          tone={hasBounced ? 'bad' : 'ok'}
          value={formatTotal(summary.rechazados_importe, summary.rechazados_n)}
          hint={
            <>
              <span>{formatCount('chk.n_cases', summary.rechazados_n)}</span>
              <FurtherCount ok>{formatCount('chk.n_paid', summary.pagados_n)}</FurtherCount>
            </>
          }
          onClick={() => onStatus(hasBounced ? 'rechazados' : 'pagados')}
        />
      </FigureCards>
      <AlertStrip alerts={alertas} seriousIcon={AlertsIcon} actionOf={(alert) => () => onStatus(alert.filtro_estado)} />
    </>
  )
}
