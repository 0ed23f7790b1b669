import type { WidgetPayload } from '#core/api/widgetRecords.ts'
import { daysBetween } from '#locale/calendar.ts'
import type { WidgetFile } from '../board/widgets.ts'
import { sumOf } from '../company/sums.ts'
import { type Fact, findFacts, permissionForWidget } from '../figures/facts.ts'
import { centsToUnits } from '../routes/units.ts'

/** The buckets, each with its last day, counted from today. */
const BUCKETS: Array<[name: string, upTo: number]> = [
  ['Vencido hace más de 90 días', -91],
  ['Vencido hace 61 a 90 días', -61],
  ['Vencido hace 31 a 60 días', -31],
  ['Vencido hace 1 a 30 días', -1],
  ['Vence hoy', 0],
  ['Vence en 1 a 7 días', 7],
  ['Vence en 8 a 30 días', 30],
  ['Vence en más de 30 días', Number.POSITIVE_INFINITY],
]

const sumOwed = (facts: Fact[]) => ({
  valor: centsToUnits(sumOf(facts, ({ open }) => open ?? 0)),
  cantidad: facts.length,
  sin_dato: facts.filter(({ open }) => open === null).length,
})

export default {
  kinds: ['antiguedad'],
  needs: permissionForWidget,
  /** Returns what is unpaid today, whatever the period: the bills, or the records that the source's `origen` names. */
  data(scope, { fuente }): WidgetPayload {
    const all = findFacts(scope.withPeriod(null), { entidad: 'facturas', ...fuente })
    const unpaid = all.filter(({ open }) => open || open === null)
    if (!unpaid.length) return { puntos: [] }
    const dated = unpaid.filter(({ due }) => due)
    const daysLeft = ({ due }: Fact) => daysBetween(scope.today, due ?? '')
    const byBucket = Map.groupBy(dated, (fact) => BUCKETS.findIndex(([, upTo]) => daysLeft(fact) <= upTo))
    return {
      puntos: BUCKETS.map(([clave], index) => ({ clave, ...sumOwed(byBucket.get(index) ?? []) })),
      vencido: sumOwed(dated.filter((fact) => daysLeft(fact) < 0)).valor,
      a_vencer: sumOwed(dated.filter((fact) => daysLeft(fact) >= 0)).valor,
      sin_fecha: sumOwed(unpaid.filter(({ due }) => !due)),
    }
  },
} satisfies WidgetFile
