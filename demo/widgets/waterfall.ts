/*
 * Breaks the gross amount of the settlements down to the net, with one step for each family of
 * deductions and then steps for the remaining differences. In cents, the gross plus all steps
 * equals the net exactly.
 */
import type { WidgetPayload } from '#core/api/widgetRecords.ts'
import type { WidgetFile } from '../board/widgets.ts'
import { payoutCents, sumGrossCents, sumNetCents } from '../company/money/calculations.ts'
import type { Settlement } from '../company/money/records.ts'
import { sumOf } from '../company/sums.ts'
import { familyOf, findFacts } from '../figures/facts.ts'
import { centsToUnits } from '../routes/units.ts'

export default {
  kinds: ['cascada'],
  // Required because the widget shows every fee and every tax.
  needs: 'ver_impuestos',
  data(scope): WidgetPayload {
    const settlements = findFacts(scope, { entidad: 'liquidaciones' }).map(({ record }) => record as Settlement)
    // Without settlements the amounts are null, not 0.
    if (!settlements.length) return { bruto: null, neto: null, pasos: [] }
    const gross = sumGrossCents(settlements)
    // Count only the net amounts that the statements report, like every other widget.
    const net = sumNetCents(settlements)
    const paid = sumOf(settlements, payoutCents)
    const deductions = settlements.flatMap((settlement) => settlement.deductions)
    // Deductions become negative, so the ascending sort puts the largest first: -500 comes before
    // -20.
    const steps = [...Map.groupBy(deductions, (deduction) => familyOf(deduction)[1])]
      .map(([clave, own]) => ({ clave, valor: centsToUnits(-sumOf(own, ({ cents }) => cents)) }))
      .sort((a, b) => a.valor - b.valor)
    // These close the gap that the deductions leave. With gross 1000, deductions 100, paid 880 and
    // net 800, they are -80 and -20, and 1000 - 100 - 80 - 20 is 800. A difference of 0 adds no
    // step.
    const differences = Object.entries({
      'Sin neto en la fuente': net - paid,
      'Diferencia sin explicar': paid - gross + sumOf(deductions, ({ cents }) => cents),
    }).flatMap(([clave, cents]) => (cents ? { clave, valor: centsToUnits(cents), tipo: 'diferencia' } : []))
    return { bruto: centsToUnits(gross), neto: centsToUnits(net), pasos: [...steps, ...differences] }
  },
} satisfies WidgetFile
