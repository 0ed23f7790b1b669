import type { SectionFilters } from '#core/api/boardRecords.ts'
import { addDays, addMonths, businessToday, monthOf, monthRange } from '#locale/calendar.ts'

/**
 * Returns the first and last day of a period, to tell the user whether there is data for it. Do not send these days:
 * requests contain the name of the period, and the server computes the days.
 */
export function periodRange({ periodo, desde, hasta }: SectionFilters, today = businessToday()) {
  const since = (day: string) => ({ desde: day, hasta: today })
  switch (periodo) {
    case '7d':
    case '30d':
    case '90d':
      return since(addDays(today, 1 - Number.parseInt(periodo, 10)))
    case 'mes_actual':
      return since(`${monthOf(today)}-01`)
    case 'mes_anterior':
      return monthRange(addMonths(monthOf(today), -1))
    case 'anio_actual':
      return since(`${today.slice(0, 4)}-01-01`)
    case 'rango':
      return desde && hasta ? { desde, hasta } : undefined
    default:
      return undefined
  }
}
