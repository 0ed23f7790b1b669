import { addDays, addMonths, monthOf, monthRange } from './calendar.ts'

export type DayRange = { desde: string; hasta: string }

/** The days that a section's period stands for. None for `todo`, the automatic period and a range that lacks an end. */
export function periodRange(
  { periodo, desde, hasta }: { periodo?: string; desde?: string; hasta?: string },
  today: string,
): DayRange | undefined {
  const since = (first: string) => ({ desde: first, hasta: today })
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
    default:
      return periodo === 'rango' && desde && hasta ? { desde, hasta } : undefined
  }
}
