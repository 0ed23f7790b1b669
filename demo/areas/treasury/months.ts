import type { MonthOf } from '#core/api/treasuryRecords.ts'
import { isRealDay, monthOf } from '#locale/calendar.ts'
import { monthGridCells } from '#locale/months.ts'
import { holidayOn } from '../../company/calendar.ts'
import { sumOf } from '../../company/sums.ts'
import { refuse } from '../../demo.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { units } from '../../routes/units.ts'

/** The month that was turned to; else the one of the period that lies nearest to today. */
export function askedMonth({ filters: { mes }, period, today }: Scope): string {
  if (mes) return isRealDay(`${mes}-01`) ? mes : refuse(400, 'Ese mes no existe.')
  if (period && today > period.hasta) return monthOf(period.hasta)
  return monthOf(period && today < period.desde ? period.desde : today)
}

/** The records that fall in the scope's month, and that month with one entry for each day that has some. */
export function monthWith<Item, Day>(
  scope: Scope,
  all: Item[],
  dateOf: (item: Item) => string,
  dayOf: (fecha: string, items: Item[]) => Day,
): { items: Item[]; month: MonthOf<Day> } {
  const mes = askedMonth(scope)
  const items = all.filter((item) => monthOf(dateOf(item)) === mes)
  const dias = [...Map.groupBy(items, dateOf)]
    .sort(([a], [b]) => a.localeCompare(b))
    .map(([day, own]) => dayOf(day, own))
  const feriados = monthGridCells(mes).flatMap((fecha) => {
    const nombre = fecha && holidayOn(fecha)
    return fecha && nombre ? { fecha, nombre } : []
  })
  return { items, month: { mes, hoy: scope.today, dias, feriados } }
}

/** In units. Records that all lack an amount have no sum. */
export function knownSum(cents: Array<number | null>): number | null {
  return cents.length && cents.every((each) => each === null) ? null : units(sumOf(cents, (each) => each ?? 0))
}
