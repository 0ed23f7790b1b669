/*
 * Turns payout states into icons, colors, labels and explanations, and holds the small rules that
 * the calendar views share. States arrive as plain strings, so lookups first check whether the
 * name is known. An unknown name does not fail: it gets the neutral style and is shown as it is.
 */
import type { CalendarDay, CalendarPlatformEntry } from '#core/api/treasuryRecords.ts'
import type { WidgetPoint } from '#core/api/widgetRecords.ts'
import type { PillTone } from '#core/ui/Pill.tsx'
import {
  AlertCircleIcon,
  CalendarDaysIcon,
  CheckIcon,
  ClockIcon,
  CloseIcon,
  NeutralStatusIcon,
} from '#locale/brivokUiIcons.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatNumber } from '#locale/formatNumbers.ts'
import type { Icon } from '#locale/lineIcon.tsx'
import type { calendarTexts } from '#locale/texts/payouts.ts'
import type { Translator } from '#locale/translate.ts'
import { sumOf } from '../valueFormats.ts'

type Texts = Translator<typeof calendarTexts>
type StateStyle = { icon: Icon; ring: string; dot: string; figure: string; chip: PillTone }

/**
 * The fallback for unknown states, and also the base or the whole style of some known ones. A
 * change here affects them all.
 */
const NEUTRAL: StateStyle = {
  icon: NeutralStatusIcon,
  ring: 'border-line',
  dot: 'bg-muted',
  figure: 'text-muted',
  chip: 'neutral',
}

/** The icon and the CSS classes of each state, in the order of the legend. */
export const CALENDAR_STATES = {
  conciliado: { icon: CheckIcon, ring: 'border-ok', dot: 'bg-ok', figure: 'text-ok', chip: 'ok' },
  no_conciliado: { icon: CloseIcon, ring: 'border-bad', dot: 'bg-bad', figure: 'text-bad', chip: 'bad' },
  parcial: {
    icon: ClockIcon,
    ring: 'border-fixed-accent',
    dot: 'bg-fixed-accent',
    figure: 'text-fixed-accent',
    chip: 'accent',
  },
  pendiente: { icon: AlertCircleIcon, ring: 'border-warn', dot: 'bg-warn', figure: 'text-warn', chip: 'warn' },
  futuro: { ...NEUTRAL, icon: CalendarDaysIcon, ring: 'border-[#f59e0b]', dot: 'bg-[#f59e0b]' },
  sin_cruzar: { ...NEUTRAL, dot: 'bg-[#9aa0ad]' },
  sin_banco: NEUTRAL,
} satisfies Record<string, StateStyle>

/**
 * Follows the keys above. A new state also needs its texts under `cal.s_`, `cal.d_` and
 * `cal.why_`.
 */
export type CalendarState = keyof typeof CALENDAR_STATES

/**
 * `Object.hasOwn` ignores inherited names, so a state called `toString` would not count as known.
 */
const isKnownCalendarState = (state: string): state is CalendarState => Object.hasOwn(CALENDAR_STATES, state)

export const stateStyle = (state: string): StateStyle =>
  isKnownCalendarState(state) ? CALENDAR_STATES[state] : NEUTRAL
export const stateLabel = (state: string, t: Texts) => (isKnownCalendarState(state) ? t(`cal.s_${state}`) : state)

export const formatSettlementCount = (n: number, t: Texts) =>
  `${formatNumber(n)} ${t(n === 1 ? 'cal.liq' : 'cal.liqs')}`

/**
 * Explains a payout one state at a time. With 2 settlements `conciliado` and 1 `pendiente`, the
 * text gives the count of 2 and its reason, then the count of 1 and its reason.
 */
export function settlementExplanation(entry: CalendarPlatformEntry, bankUntil: string | null, t: Texts): string {
  const values = { fecha: formatDate(bankUntil) }
  // Without details, the payout's own state becomes the only part. Its count of 0 is falsy, so no
  // number is written before the reason. For an unknown state nothing remains, and the result is
  // an empty string.
  const parts = entry.detalle_estados?.length ? entry.detalle_estados : [{ estado: entry.estado, cantidad: 0 }]
  return parts
    .flatMap(({ estado, cantidad }) => [
      cantidad && `${formatSettlementCount(cantidad, t)}:`,
      isKnownCalendarState(estado) ? t(`cal.why_${estado}`, values) : cantidad && `${estado}.`,
      estado === 'sin_banco' && bankUntil && t('cal.why_bank_cutoff', values),
    ])
    .filter(Boolean)
    .join(' ')
}

/** Returns the number of settlements without a net amount. */
export const countMissingNetAmounts = (days: CalendarDay[]) =>
  sumOf(days.flatMap(({ plataformas }) => plataformas.map(({ sin_neto }) => sin_neto)))

/** Whether a payout is due, but has not been completely matched with bank movements. */
export const isDueButUnmatched = (entry: CalendarPlatformEntry, day: CalendarDay, today: string) =>
  day.fecha <= today && entry.estado !== 'conciliado'

/** Returns a payout as a point of a chart. The server expects exactly these keys in `ref`, in this order. */
export const payoutToPoint = (entry: CalendarPlatformEntry, { fecha }: CalendarDay): WidgetPoint => ({
  clave: `${entry.nombre} · ${formatDate(fecha)}`,
  ref: JSON.stringify({ fecha, plataforma: entry.codigo }),
  valor: entry.neto,
  cantidad: entry.liquidaciones,
  sin_dato: entry.sin_neto,
})
