import { addDays, addMonths, monthOf, monthRange } from '#locale/calendar.ts'
import { formatDate, parseDisplayDate } from '#locale/formatDates.ts'
import type { ScriptContext } from './script.ts'

/** `label` completes a sentence: "Facturaste … en mayo de 2026". */
export type Period = { desde: string; hasta: string; label: string }

const MONTH_NAME = new Intl.DateTimeFormat('es-AR', { month: 'long', timeZone: 'UTC' })

/** The names of the months, for a regular expression. */
export const MONTHS = 'enero|febrero|marzo|abril|mayo|junio|julio|agosto|septiembre|octubre|noviembre|diciembre'

export const monthName = (month: string) => MONTH_NAME.format(new Date(`${month}-01`))

export const isDayWithin = ({ desde, hasta }: Omit<Period, 'label'>, day: string) => desde <= day && day <= hasta

function createMonthPeriod(month: string, today: string): Period {
  const range = monthRange(month)
  if (month === monthOf(today)) return { ...range, hasta: today, label: `en lo que va de ${monthName(month)}` }
  return { ...range, label: `en ${monthName(month)} de ${month.slice(0, 4)}` }
}

/**
 * Returns the period that a message names. If it names none, returns `defaultPeriod` (the period of the screen), or
 * else the current month.
 */
export function periodInMessage({ words, today }: ScriptContext, defaultPeriod?: Period): Period {
  const oneDay = (day: string, label: string) => ({ desde: day, hasta: day, label })
  const day = parseDisplayDate(/\d\d\/\d\d\/\d{4}/.exec(words)?.[0] ?? '')
  if (day) return oneDay(day, `el ${formatDate(day)}`)

  const year = /\b20\d\d\b/.exec(words)?.[0]
  const lastTwelve = Array.from({ length: 12 }, (_, back) => addMonths(monthOf(today), -back))
  const namedMonth = lastTwelve.find((month) => new RegExp(`\\b${monthName(month)}\\b`).test(words))
  if (namedMonth) return createMonthPeriod(year ? year + namedMonth.slice(4) : namedMonth, today)
  if (/mes (pasado|anterior)|ultimo mes/.test(words)) return createMonthPeriod(addMonths(monthOf(today), -1), today)

  if (year || /\bano\b/.test(words)) {
    const requestedYear = year ?? String(Number(today.slice(0, 4)) - (/ano (pasado|anterior)/.test(words) ? 1 : 0))
    return {
      desde: `${requestedYear}-01-01`,
      hasta: today.startsWith(requestedYear) ? today : `${requestedYear}-12-31`,
      label: `en ${requestedYear}`,
    }
  }
  const days = Number(/ultimos (\d{1,3}) dias/.exec(words)?.[1] ?? (/semana/.test(words) ? 7 : 0))
  if (days) return { desde: addDays(today, 1 - days), hasta: today, label: `en los últimos ${days} días` }
  if (/\bayer\b/.test(words)) return oneDay(addDays(today, -1), 'ayer')
  const isOfMonth = /\bmes\b/.test(words)
  if (/\bhoy\b/.test(words) && !isOfMonth) return oneDay(today, 'hoy')
  return (!isOfMonth && defaultPeriod) || createMonthPeriod(monthOf(today), today)
}
