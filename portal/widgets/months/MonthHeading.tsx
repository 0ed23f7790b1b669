/*
 * Provides the heading of a month view: its title and the buttons to move between months. Neither
 * part stores the month; the buttons report the wanted one through `onMes`, and the caller passes
 * it back as `mes`.
 */
import { ActionButton } from '#core/ui/Button.tsx'
import { CalendarDaysIcon, ChevronLeftIcon, ChevronRightIcon } from '#locale/brivokUiIcons.ts'
import { addMonths, monthOf } from '#locale/calendar.ts'
import { useLanguage } from '#locale/language.ts'
import { monthName } from '#locale/months.ts'
import { calendarTexts } from '#locale/texts/payouts.ts'
import { useTexts } from '#locale/translate.ts'

/**
 * Reads the year and the one-based month by position: '2024-03' gives 2024 and 3.
 */
export const formatMonthName = (mes: string, language: string) =>
  monthName(Number(mes.slice(0, 4)), Number(mes.slice(5, 7)), language)

/**
 * The live region lets screen readers announce the new month after a button is pressed.
 */
export const MonthTitle = ({ mes }: { mes: string }) => (
  <p aria-live="polite" className="whitespace-nowrap text-heading">
    <span>{formatMonthName(mes, useLanguage())}</span> <span className="font-medium text-muted">{mes.slice(0, 4)}</span>
  </p>
)

/**
 * "Today" goes to the month of the `hoy` prop, not of the device's clock.
 */
export function MonthNavigation({ mes, hoy, onMes }: { mes: string; hoy: string; onMes: (month: string) => void }) {
  const t = useTexts(calendarTexts)
  return (
    <div className="flex gap-1 pointer-coarse:gap-3 print:hidden">
      <ActionButton type="button" size="icon" aria-label={t('cal.back')} onClick={() => onMes(addMonths(mes, -1))}>
        <ChevronLeftIcon />
      </ActionButton>
      <ActionButton type="button" onClick={() => onMes(monthOf(hoy))}>
        <CalendarDaysIcon />
        {t('cal.today')}
      </ActionButton>
      <ActionButton type="button" size="icon" aria-label={t('cal.fwd')} onClick={() => onMes(addMonths(mes, 1))}>
        <ChevronRightIcon />
      </ActionButton>
    </div>
  )
}
