import type { MonthOf } from '#core/api/treasuryRecords.ts'
import { monthOf } from '#locale/calendar.ts'
import { monthGridCells } from '#locale/months.ts'
import { holidayName } from '../../company/calendar.ts'
import { groupAndSortByKey } from '../../company/sums.ts'
import { requireMonth } from '../../routes/requestValues.ts'
import type { Scope } from '../../routes/scopeOf.ts'

/** Returns the month that the user chose. By default, it is the current month, or the nearest month in the period. */
export function requestedMonth({ filters: { mes }, period, today }: Scope): string {
  if (mes) return requireMonth(mes)
  if (period && today > period.hasta) return monthOf(period.hasta)
  return monthOf(period && today < period.desde ? period.desde : today)
}

/** Returns the records of the requested month, and the month itself with an entry for each day that has records. */
export function recordsOfMonth<Item, Day>(
  scope: Scope,
  all: Item[],
  dateOf: (item: Item) => string,
  dayOf: (fecha: string, items: Item[]) => Day,
): { items: Item[]; month: MonthOf<Day> } {
  const mes = requestedMonth(scope)
  const items = all.filter((item) => monthOf(dateOf(item)) === mes)
  const dias = groupAndSortByKey(items, dateOf).map(([day, own]) => dayOf(day, own))
  const feriados = monthGridCells(mes).flatMap((fecha) => {
    const nombre = fecha && holidayName(fecha)
    return fecha && nombre ? { fecha, nombre } : []
  })
  return { items, month: { mes, hoy: scope.today, dias, feriados } }
}
