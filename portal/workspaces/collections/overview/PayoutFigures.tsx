/*
 * Renders the four payout cards at the top of the workspace: arrived, late, open and coming. All
 * of them read the same status summary, and a click passes new controls to `changeAndScroll`.
 * Three cards open the payout list with a status filter, while the coming card opens the calendar.
 */
import type { Figure } from '#core/api/analyticRecords.ts'
import type { PayoutStatusSummary } from '#core/api/treasuryRecords.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { AlertsIcon, CalendarDaysIcon, CheckCircleIcon, ClockIcon } from '#locale/brivokUiIcons.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatCompact, formatMoney, formatNumber, MISSING } from '#locale/formatNumbers.ts'
import type { ChangeControls } from '#workspaces/shared/analytics/data/useControls.ts'
import { totalOf } from '#workspaces/shared/analytics/figures/arithmetic.ts'
import { FigureCard, FigureCards } from '#workspaces/shared/analytics/figures/FigureCards.tsx'
import { type CollectionsControls, controlsForPayoutStatus } from '../collectionsControls.ts'
import { type CollectionsTexts, useCollectionsTexts } from '../collectionsTexts.ts'

type Props = { status: PayoutStatusSummary; changeAndScroll: ChangeControls<CollectionsControls> }

/**
 * Only null and undefined become the missing sign. An amount of 0 is formatted as a number.
 */
const formatCompactAmount = (amount: Figure) => (amount == null ? MISSING : formatCompact(amount))

/**
 * The text key is built from `tile`, so each name in the union needs its own `collections.…_count`
 * text.
 */
const payoutCountText = (tile: 'arrived' | 'late' | 'coming', n: number, t: CollectionsTexts) =>
  t(`collections.${tile}_count`, { n: formatNumber(n) })

/**
 * The number of late payouts, not their amount, decides the tone, the badge and the hint. The card
 * stays clickable when nothing is late, and then opens a list filtered by `atrasadas` all the
 * same.
 */
function LateFigure({ status: { falta_llegar: late }, changeAndScroll }: Props) {
  const t = useCollectionsTexts()
  const isLate = late.cantidad > 0
  // Each platform is written as its name with a compact amount in parentheses, and an empty name
  // becomes the missing sign. The hint is cut after two lines, so the full text is repeated in
  // `title`.
  const platforms = late.plataformas
    .map(({ nombre, monto }) => `${nombre || MISSING} (${formatCompactAmount(monto)})`)
    .join(', ')
  const latePlatforms = (
    <span title={platforms} className="line-clamp-2">
      {platforms}
    </span>
  )
  return (
    <FigureCard
      label={t('collections.late')}
      icon={AlertsIcon}
      tone={isLate ? 'bad' : undefined}
      iconTone="ok"
      value={formatMoney(late.monto)}
      badge={<Pill tone={isLate ? 'bad' : 'ok'}>{payoutCountText('late', late.cantidad, t)}</Pill>}
      hint={isLate ? latePlatforms : t('collections.none_late')}
      onClick={() => changeAndScroll(controlsForPayoutStatus('atrasadas'))}
    />
  )
}

/**
 * Adds up two statuses, but the list takes only one status filter at a time. A click therefore
 * prefers the unmatched payouts: with 3 waiting and 2 unmatched, the card shows 5 and opens
 * `sin_cruzar`. With 3 waiting and none unmatched, it opens `en_espera`.
 */
function WaitingAndUnmatchedFigure({ status: { en_espera: waiting, sin_cruzar: unmatched }, changeAndScroll }: Props) {
  const t = useCollectionsTexts()
  const renderPart = (label: string, amount: Figure) => (
    <span className="whitespace-nowrap">
      {label} <b className="font-semibold text-ink">{formatCompactAmount(amount)}</b>
    </span>
  )
  return (
    <FigureCard
      label={t('collections.open')}
      icon={ClockIcon}
      iconTone="warn"
      value={formatMoney(totalOf([waiting, unmatched], ({ monto }) => monto))}
      side={formatNumber(waiting.cantidad + unmatched.cantidad)}
      hint={
        <>
          {renderPart(t('collections.waiting'), waiting.monto)} ·{' '}
          {renderPart(t('collections.uncrossed'), unmatched.monto)}
        </>
      }
      onClick={() => changeAndScroll(controlsForPayoutStatus(unmatched.cantidad > 0 ? 'sin_cruzar' : 'en_espera'))}
    />
  )
}

export function PayoutFigures({ status, changeAndScroll }: Props) {
  const t = useCollectionsTexts()
  const { llego: arrived, proximos: coming, banco_hasta: until } = status
  // `n` counts the entries of `por_dia`, not the payouts. If it is 0, the hint says that nothing
  // is coming and the formatted date is not used.
  const days = { date: formatDate(coming.hasta), n: coming.por_dia.length }
  return (
    <FigureCards stacked>
      <FigureCard
        label={t('collections.arrived')}
        icon={CheckCircleIcon}
        tone="ok"
        value={formatMoney(arrived.monto)}
        badge={<Pill tone="ok">{payoutCountText('arrived', arrived.cantidad, t)}</Pill>}
        hint={until ? t('collections.matched_through', { date: formatDate(until) }) : t('collections.arrived_hint')}
        onClick={() => changeAndScroll(controlsForPayoutStatus('acreditadas'))}
      />
      <LateFigure status={status} changeAndScroll={changeAndScroll} />
      <WaitingAndUnmatchedFigure status={status} changeAndScroll={changeAndScroll} />
      <FigureCard
        label={t('collections.coming')}
        icon={CalendarDaysIcon}
        iconTone="accent"
        value={formatMoney(coming.monto)}
        badge={<Pill tone="accent">{payoutCountText('coming', coming.cantidad, t)}</Pill>}
        hint={days.n ? t('collections.coming_days', days) : t('collections.none_coming')}
        onClick={() => changeAndScroll({ view: 'calendario' })}
      />
    </FigureCards>
  )
}
