import { capitalize } from '#base/text.ts'
import type { RunEntry } from '#core/api/bankAccountingRecords.ts'
import { isValidDay, monthOf, monthRange } from '#locale/calendar.ts'
import { formatDateRange } from '#locale/formatDates.ts'
import { type Language, numberLocale } from '#locale/language.ts'
import { createDateFormatter, longMonthLabel } from '#locale/months.ts'
import { reconciliationPhrases } from '#locale/texts/reconciliation.ts'
import { textsIn } from '#locale/translate.ts'

const runPeriodKey = ({ desde, hasta, nombre }: RunEntry) => (desde && hasta ? `${desde}..${hasta}` : nombre)

/**
 * Returns one run for each period in which the current pair of sources (`asociacion`) was compared. If a period has
 * several runs, `current` is preferred.
 */
export function periodChoices(runs: RunEntry[], current: RunEntry): RunEntry[] {
  const byPeriod = new Map<string, RunEntry>()
  for (const run of runs.filter(({ asociacion }) => asociacion === current.asociacion)) {
    if (run.id === current.id || !byPeriod.has(runPeriodKey(run))) byPeriod.set(runPeriodKey(run), run)
  }
  return [...byPeriod.values()]
}

/**
 * Returns "Marzo de 2025", "Año 2025" or "Ene – Mar 2025", or both dates if the period does not consist of whole
 * months.
 */
export function runPeriodLabel({ desde, hasta, nombre }: RunEntry, language: Language): string {
  if (!desde || !hasta) return nombre
  const [first, last] = [desde.slice(0, 10), hasta.slice(0, 10)]
  const wholeMonths =
    isValidDay(first) && isValidDay(last) && first.endsWith('-01') && monthRange(monthOf(last)).hasta === last
  if (!wholeMonths) return formatDateRange(desde, hasta)

  const locale = numberLocale(language)
  const formatShortMonth = (day: string) =>
    capitalize(createDateFormatter(locale, { month: 'short' })(day).replace(/\.$/, ''))
  const [year, lastYear] = [first.slice(0, 4), last.slice(0, 4)]
  if (year !== lastYear) return `${formatShortMonth(first)} ${year} – ${formatShortMonth(last)} ${lastYear}`
  if (monthOf(first) === monthOf(last)) return capitalize(longMonthLabel(monthOf(first), locale))
  if (first.endsWith('-01-01') && last.endsWith('-12-31')) {
    return textsIn(language, reconciliationPhrases).pair('Año {year}', 'Year {year}', { year })
  }
  return `${formatShortMonth(first)} – ${formatShortMonth(last)} ${year}`
}
