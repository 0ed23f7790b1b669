/*
 * Writes up to four short findings: the customer with the largest overdue debt, settlements late
 * at the bank, bills due within a week, and the store whose card sales changed most.
 * `listFindings` yields them in that order and skips those with nothing to report, and `data`
 * collects them into a list. The first three look beyond the section's period, while the last
 * compares that period with an earlier one.
 */
import type { Finding } from '#core/api/widgetRecords.ts'
import { addDays } from '#locale/calendar.ts'
import { formatMoney, formatPercent, pluralize } from '../agent/recordsForQuestion.ts'
import { createBankStatusLookup } from '../areas/cardReconciliation/matches.ts'
import { CARD_SALES } from '../board/drafts.ts'
import type { WidgetFile } from '../board/widgets.ts'
import { payoutCents } from '../company/money/calculations.ts'
import type { Settlement } from '../company/money/records.ts'
import { sumOf } from '../company/sums.ts'
import { type Fact, findFacts, relativeChange } from '../figures/facts.ts'
import { findComparisonFacts, groupFacts } from '../figures/groups.ts'
import type { Scope } from '../routes/scopeOf.ts'

/**
 * A fraction, like the result of `relativeChange`: 0.05 is 5 %.
 */
const MIN_REPORTED_CHANGE = 0.05

const sumOwedCents = (facts: Fact[]) => sumOf(facts, ({ open }) => open ?? 0)

function* listFindings(scope: Scope): Generator<Finding> {
  const { today } = scope
  const always = scope.withPeriod(null)

  const overdue = findFacts(always, { origen: 'facturacion' }).filter(({ open, due }) => open && due && due < today)
  // Groups the invoices by customer and takes the largest debt. With no overdue invoices, `debtor`
  // is undefined and nothing is yielded.
  const [debtor] = [...Map.groupBy(overdue, ({ subject }) => subject)].sort(
    ([, a], [, b]) => sumOwedCents(b) - sumOwedCents(a),
  )
  if (debtor) {
    const [name, invoices] = debtor
    const texto = `**${name}** debe ${formatMoney(sumOwedCents(invoices))} en ${pluralize(invoices.length, 'factura vencida', 'facturas vencidas')}.`
    yield { tono: 'alerta', texto, ruta: '/facturacion' }
  }

  const settlements = findFacts(always, { entidad: 'liquidaciones' }).map(({ record }) => record as Settlement)
  // Created once, then asked for the status of each settlement.
  const statusOf = createBankStatusLookup(scope)
  const late = settlements.filter((settlement) => statusOf(settlement) === 'atrasada')
  if (late.length) {
    const what = pluralize(late.length, 'liquidación', 'liquidaciones')
    yield {
      tono: 'atencion',
      texto: `Sin acreditar en el banco: **${what}** por ${formatMoney(sumOf(late, payoutCents))}.`,
    }
  }

  // Both ends count: if today is the 10th, bills due from the 10th to the 17th are included. Bills
  // with nothing open or no due date are left out.
  const soon = findFacts(always, { entidad: 'facturas' }).filter(
    ({ open, due }) => open && due && due >= today && due <= addDays(today, 7),
  )
  if (soon.length) {
    yield {
      tono: 'atencion',
      texto: `Servicios y gastos para pagar en siete días: **${pluralize(soon.length, 'factura')}** por ${formatMoney(sumOwedCents(soon))}.`,
    }
  }

  const before = groupFacts(findComparisonFacts(scope, CARD_SALES)?.facts ?? [], 'comercio', CARD_SALES)
  const [moved] = groupFacts(findFacts(scope, CARD_SALES), 'comercio', CARD_SALES)
    .map(({ point }) => {
      // Matches stores by `ref`, not by name. A change that cannot be computed counts as 0, so
      // that store can never reach the reporting threshold.
      const earlier = before.find((group) => group.point.ref === point.ref)?.point.valor ?? null
      return { store: point.clave, change: relativeChange(point.valor, earlier) ?? 0 }
    })
    .sort((a, b) => Math.abs(b.change) - Math.abs(a.change))
  // Sorting and threshold use the size of the change, so -0.12 comes before 0.08. The text shows
  // the size and gives the direction in words.
  if (moved && Math.abs(moved.change) >= MIN_REPORTED_CHANGE) {
    const howMuch = `${formatPercent(Math.abs(moved.change), 1)} ${moved.change > 0 ? 'más' : 'menos'}`
    yield { tono: 'info', texto: `**${moved.store}** vendió con tarjeta ${howMuch} que en el período anterior.` }
  }
}

export default {
  kinds: ['hallazgos'],
  needs: 'ver_facturacion',
  data: (scope) => ({ hallazgos: [...listFindings(scope)] }),
} satisfies WidgetFile
