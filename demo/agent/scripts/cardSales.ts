/*
 * Answers two chat questions about card payments: how much was sold, and what the instalments
 * cost. Both start from findRequestedSales, which reads the period from the message, keeps the
 * visible sales inside it, and returns them with a ready lookup step and a ready empty reply. Each
 * answer yields the lookup first, then either the empty reply or a text with totals and a table
 * per store.
 */
import { capitalize } from '#base/text.ts'
import { isFinanced } from '../../areas/cardSales/figures.ts'
import { financingCostCents } from '../../areas/promotions/figures.ts'
import { isFinancedOrPromoted, sumGrossCents } from '../../company/money/calculations.ts'
import type { CardSale } from '../../company/money/records.ts'
import { sumOf } from '../../company/sums.ts'
import { isDayWithin, periodInMessage } from '../periods.ts'
import {
  formatMarkdownTable,
  formatMoney,
  formatPercent,
  groupAndSortBySum,
  pluralize,
  recordsForQuestion,
  resultWithSource,
} from '../recordsForQuestion.ts'
import { type Script, type ScriptContext, type Steps, say, toolCall } from '../script.ts'

const storeName = ({ terminal }: CardSale) => terminal.store.name
const formatSaleCount = (sales: CardSale[]) => pluralize(sales.length, 'operación', 'operaciones')

/**
 * The lookup and the empty reply are only built here. The caller yields them, and so decides their
 * order and when the list counts as empty. The period label is capitalized only in `when`, which
 * opens a sentence; the empty reply uses it mid-sentence.
 */
function findRequestedSales(context: ScriptContext) {
  const { company, filterVisible } = recordsForQuestion(context)
  const period = periodInMessage(context)
  const sales = filterVisible(company.money.cardSales).filter(({ date }) => isDayWithin(period, date))
  const { desde, hasta } = period
  return {
    sales,
    when: capitalize(period.label),
    lookUp: toolCall('consultar_registros', { desde, hasta }, resultWithSource('Ventas con tarjeta', sales, period)),
    nothing: say(`No hay ventas con tarjeta ${period.label}.`),
  }
}

function* answerCardSales(context: ScriptContext): Steps {
  const { sales, when, lookUp, nothing } = findRequestedSales(context)
  yield lookUp
  // Returning here also means that no share of the total is worked out for an empty list.
  if (!sales.length) return yield nothing
  const sold = sumGrossCents(sales)
  yield say(
    `${when} vendiste con tarjeta **${formatMoney(sold)}** en ${formatSaleCount(sales)}. El ${formatPercent(sumGrossCents(sales.filter(isFinanced)), sold)} fue en cuotas.`,
    formatMarkdownTable(
      ['Sucursal', 'Operaciones', 'Importe', '% del total'],
      groupAndSortBySum(sales, storeName, sumGrossCents).map(({ key, members, cents }) => [
        key,
        members.length,
        formatMoney(cents),
        formatPercent(cents, sold),
      ]),
    ),
    'Las devoluciones ya están restadas.',
  )
}

/**
 * Serves as both the headline total and the sum that ranks the stores, so the two rest on the same
 * cost per sale.
 */
const sumCosts = (sales: CardSale[]) => sumOf(sales, financingCostCents)

function* answerPromotionCosts(context: ScriptContext): Steps {
  const { sales, when, lookUp, nothing } = findRequestedSales(context)
  const promoted = sales.filter(isFinancedOrPromoted)
  yield lookUp
  if (!promoted.length) return yield nothing
  // A sale without a campaign amount counts as 0. If the sum is 0, `say` gets false in place of
  // the sentence about the banks.
  const campaigns = sumOf(promoted, ({ campaignCents }) => campaignCents ?? 0)
  yield say(
    `${when} las cuotas te costaron **${formatMoney(sumCosts(promoted))}** con IVA, sobre ${formatMoney(sumGrossCents(promoted))} vendidos en promoción.`,
    campaigns > 0 && `Además pusiste ${formatMoney(campaigns)} en promociones de los bancos.`,
    formatMarkdownTable(
      ['Sucursal', 'Vendido', 'Costo'],
      groupAndSortBySum(promoted, storeName, sumCosts).map(({ key, members, cents }) => [
        key,
        formatMoney(sumGrossCents(members)),
        formatMoney(cents),
      ]),
    ),
  )
}

/**
 * Both patterns have two halves, so verb and noun may come in either order: "costaron las cuotas"
 * and "las cuotas que costaron" both match.
 */
export default [
  {
    reads: 'cardSales',
    needs: 'ver_facturacion',
    when: /\b(vend|venta)\w*\b.*\btarjetas?\b|\btarjetas?\b.*\b(vend|venta)/,
    example: '¿Cuánto vendimos con tarjeta este mes?',
    steps: answerCardSales,
  },
  {
    reads: 'cardSales',
    needs: 'ver_impuestos',
    when: /\b(cost|cuest|sali)\w*\b.*\b(cuotas|promocion)|\b(cuotas|promocion)\w*\b.*\b(cost|cuest|sali)/,
    example: '¿Cuánto nos costaron las cuotas el mes pasado?',
    steps: answerPromotionCosts,
  },
] satisfies Script[]
