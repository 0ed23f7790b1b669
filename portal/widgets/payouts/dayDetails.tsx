// The tooltip of a payout, and the dialog that explains what the user should check on a day.
import { capitalize } from '#base/text.ts'
import type { CalendarDay, CalendarPlatformEntry } from '#core/api/treasuryRecords.ts'
import { PlatformBadge } from '#core/platforms/PlatformBadge.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { Dialog } from '#kit/dialogs/Dialog.tsx'
import { AlertCircleIcon, ArrowRightIcon } from '#locale/brivokUiIcons.ts'
import { formatMoney } from '#locale/formatNumbers.ts'
import { numberLocale } from '#locale/language.ts'
import { createDateFormatter } from '#locale/months.ts'
import { platformInitials } from '#locale/platformLogos.ts'
import { calendarTexts } from '#locale/texts/payouts.ts'
import { useTexts } from '#locale/translate.ts'
import { MissingAmountBadge } from '../months/MissingAmountBadge.tsx'
import {
  countMissingNetAmounts,
  formatSettlementCount,
  settlementExplanation,
  stateLabel,
  stateStyle,
} from './calendarStates.ts'

/**
 * Leaves out the year. The first letter is raised because some languages, such as Spanish, write
 * weekdays in lowercase.
 */
const longDayTitle = (day: string, language: string) =>
  capitalize(createDateFormatter(numberLocale(language), { weekday: 'long', day: 'numeric', month: 'long' })(day))

/**
 * Concerns the settlements of this one payout. Draws nothing when `sin_neto` is missing or 0.
 */
function MissingNetAmountsWarning({ entry }: { entry: CalendarPlatformEntry }) {
  const t = useTexts(calendarTexts)
  if (!entry.sin_neto) return null
  return (
    <p className="flex gap-1.5 rounded-compact bg-warn-soft px-2.5 py-1.5 text-caption text-warn">
      <AlertCircleIcon className="shrink-0" />
      {`${entry.sin_neto} ${t('cal.no_source')}: ${t('cal.tip_missing')}`}
    </p>
  )
}

/**
 * `bankUntil` is null when there is no bank data. It is passed on to the explanation, which then
 * leaves out the sentence about the bank cutoff.
 */
type DayProps = { day: CalendarDay; bankUntil: string | null }

/**
 * Describes one payout from the particular to the general: its own amount and settlements, its
 * state with the reason, and last the total of the whole day. `opens` only adds the hint at the
 * bottom, and the click itself has to be handled by the parent.
 */
export function SettlementTooltip({
  entry,
  day,
  bankUntil,
  opens,
}: DayProps & { entry: CalendarPlatformEntry; opens: boolean }) {
  const t = useTexts(calendarTexts)
  // For an unknown state the pill is neutral, but its label still shows the name that was
  // received.
  const { icon: Icon, chip } = stateStyle(entry.estado)
  // The day includes this payout, so it is subtracted. A day with two payouts gives 1 and the
  // singular text, one with eight gives 7 and the plural, and a day with only this payout shows no
  // addition.
  const others = day.plataformas.length - 1
  // Two different counts of missing amounts appear below: the warning counts those of this payout,
  // while the badge beside the day's total counts those of all payouts on that day.
  return (
    <div className="grid grid-cols-1 gap-2.5 text-caption">
      <div className="flex items-center gap-2.5">
        <PlatformBadge platform={entry.codigo} size={34} fallback={platformInitials(entry.nombre)} />
        <div className="wrap-anywhere min-w-0">
          <p className="font-semibold text-card">{entry.nombre}</p>
          <p className="text-muted">{longDayTitle(day.fecha, t.language)}</p>
        </div>
      </div>
      <div className="flex flex-wrap items-baseline justify-between gap-x-2 rounded-control bg-soft px-3 py-2">
        <p className="w-full text-muted text-pill uppercase tracking-wide">{t('cal.tip_amount')}</p>
        <p className="figures text-heading">{formatMoney(entry.neto)}</p>
        <p className="text-muted">{formatSettlementCount(entry.liquidaciones, t)}</p>
      </div>
      <Pill tone={chip} className="w-fit">
        <Icon className="size-3.5" />
        {stateLabel(entry.estado, t)}
      </Pill>
      <p className="text-note">{settlementExplanation(entry, bankUntil, t)}</p>
      <MissingNetAmountsWarning entry={entry} />
      <p className="flex items-baseline gap-1.5 border-line border-t pt-2.5">
        <span className="flex-1 text-muted">
          {t('cal.tip_day')}
          {others > 0 && ` (+${others} ${t(others === 1 ? 'cal.tip_other1' : 'cal.tip_otherN')})`}
        </span>
        <b className="figures font-semibold">{formatMoney(day.total)}</b>
        <MissingAmountBadge count={countMissingNetAmounts([day])} total={day.total} />
      </p>
      {opens && (
        <p className="flex items-center justify-end gap-1 font-semibold text-accent">
          {t('cal.tip_open')}
          <ArrowRightIcon className="size-3.5" />
        </p>
      )}
    </div>
  )
}

/**
 * Lists all payouts of the day with their explanations, including those already matched, whatever
 * filter is set in the calendar. It keeps no state of its own: closing calls `onClose`, and the
 * parent must then stop rendering it.
 */
export function DayChecksDialog({ day, bankUntil, onClose }: DayProps & { onClose: () => void }) {
  const t = useTexts(calendarTexts)
  // Each row is keyed by `codigo`, so a platform may occur only once in a day.
  return (
    <Dialog
      title={longDayTitle(day.fecha, t.language)}
      subtitle={t('cal.why_open')}
      onClose={onClose}
      className="max-h-[85dvh]"
      bodyClassName="py-1"
    >
      <ul className="divide-y divide-line">
        {day.plataformas.map((entry) => (
          <li key={entry.codigo} className="grid grid-cols-1 gap-2 py-4">
            <div className="flex items-center gap-3">
              <div className="wrap-anywhere min-w-0 flex-1">
                <p className="font-semibold">{entry.nombre}</p>
                <p className="text-caption text-muted">{stateLabel(entry.estado, t)}</p>
              </div>
              <p className="figures font-semibold">{formatMoney(entry.neto)}</p>
            </div>
            <p className="text-compact">{settlementExplanation(entry, bankUntil, t)}</p>
          </li>
        ))}
      </ul>
    </Dialog>
  )
}
