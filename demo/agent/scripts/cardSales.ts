import { capitalize } from '#base/text.ts'
import { isFinanced } from '../../areas/cardSales/figures.ts'
import { costCents } from '../../areas/promotions/figures.ts'
import { isPromoted, sumGrossCents } from '../../company/money/calculations.ts'
import type { CardSale } from '../../company/money/records.ts'
import { sumOf } from '../../company/sums.ts'
import { requestedPeriod, within } from '../periods.ts'
import {
  formatMoney,
  formatPercent,
  pluralize,
  ranked,
  readFrom,
  recordsForQuestion,
  table,
} from '../recordsForQuestion.ts'
import { type Script, type ScriptContext, type Steps, say, toolCall } from '../script.ts'

const storeOf = ({ terminal }: CardSale) => terminal.store.name
const countSales = (sales: CardSale[]) => pluralize(sales.length, 'operación', 'operaciones')

function salesOf(ask: ScriptContext) {
  const { company, known } = recordsForQuestion(ask)
  const period = requestedPeriod(ask)
  const sales = known(company.money.cardSales).filter(({ date }) => within(period, date))
  const { desde, hasta } = period
  return {
    sales,
    when: capitalize(period.label),
    lookUp: toolCall('consultar_registros', { desde, hasta }, readFrom('Ventas con tarjeta', sales, period)),
    nothing: say(`No hay ventas con tarjeta ${period.label}.`),
  }
}

function* cardSales(ask: ScriptContext): Steps {
  const { sales, when, lookUp, nothing } = salesOf(ask)
  yield lookUp
  if (!sales.length) return yield nothing
  const sold = sumGrossCents(sales)
  yield say(
    `${when} vendiste con tarjeta **${formatMoney(sold)}** en ${countSales(sales)}. El ${formatPercent(sumGrossCents(sales.filter(isFinanced)), sold)} fue en cuotas.`,
    table(
      ['Sucursal', 'Operaciones', 'Importe', '% del total'],
      ranked(sales, storeOf, sumGrossCents).map(({ key, members, cents }) => [
        key,
        members.length,
        formatMoney(cents),
        formatPercent(cents, sold),
      ]),
    ),
    'Las devoluciones ya están restadas.',
  )
}

const costOf = (sales: CardSale[]) => sumOf(sales, costCents)

function* promotionCosts(ask: ScriptContext): Steps {
  const { sales, when, lookUp, nothing } = salesOf(ask)
  const promoted = sales.filter(isPromoted)
  yield lookUp
  if (!promoted.length) return yield nothing
  const campaigns = sumOf(promoted, ({ campaignCents }) => campaignCents ?? 0)
  yield say(
    `${when} las cuotas te costaron **${formatMoney(costOf(promoted))}** con IVA, sobre ${formatMoney(sumGrossCents(promoted))} vendidos en promoción.`,
    campaigns > 0 && `Además pusiste ${formatMoney(campaigns)} en promociones de los bancos.`,
    table(
      ['Sucursal', 'Vendido', 'Costo'],
      ranked(promoted, storeOf, costOf).map(({ key, members, cents }) => [
        key,
        formatMoney(sumGrossCents(members)),
        formatMoney(cents),
      ]),
    ),
  )
}

export default [
  {
    reads: 'cardSales',
    needs: 'ver_facturacion',
    when: /\b(vend|venta)\w*\b.*\btarjetas?\b|\btarjetas?\b.*\b(vend|venta)/,
    example: '¿Cuánto vendimos con tarjeta este mes?',
    steps: cardSales,
  },
  {
    reads: 'cardSales',
    needs: 'ver_impuestos',
    when: /\b(cost|cuest|sali)\w*\b.*\b(cuotas|promocion)|\b(cuotas|promocion)\w*\b.*\b(cost|cuest|sali)/,
    example: '¿Cuánto nos costaron las cuotas el mes pasado?',
    steps: promotionCosts,
  },
] satisfies Script[]
