import { capitalize } from '#base/text.ts'
import { isFinanced } from '../../areas/cardSales/figures.ts'
import { costCents } from '../../areas/promotions/figures.ts'
import { grossOf, isPromoted } from '../../company/money/readings.ts'
import type { CardSale } from '../../company/money/records.ts'
import { sumOf } from '../../company/sums.ts'
import { requestedPeriod, within } from '../periods.ts'
import { count, money, percent, ranked, readFrom, recordsForQuestion, table } from '../recordsForQuestion.ts'
import { type Ask, type Script, type Steps, say, tool } from '../script.ts'

const storeOf = ({ terminal }: CardSale) => terminal.store.name
const countSales = (sales: CardSale[]) => count(sales.length, 'operación', 'operaciones')

function salesOf(ask: Ask) {
  const { company, known } = recordsForQuestion(ask)
  const period = requestedPeriod(ask)
  const sales = known(company.money.cardSales).filter(({ date }) => within(period, date))
  const { desde, hasta } = period
  return {
    sales,
    when: capitalize(period.label),
    lookUp: tool('consultar_registros', { desde, hasta }, readFrom('Ventas con tarjeta', sales, period)),
    nothing: say(`No hay ventas con tarjeta ${period.label}.`),
  }
}

function* cardSales(ask: Ask): Steps {
  const { sales, when, lookUp, nothing } = salesOf(ask)
  yield lookUp
  if (!sales.length) return yield nothing
  const sold = grossOf(sales)
  yield say(
    `${when} vendiste con tarjeta **${money(sold)}** en ${countSales(sales)}. En cuotas fue el ${percent(grossOf(sales.filter(isFinanced)), sold)}.`,
    table(
      ['Sucursal', 'Operaciones', 'Importe', 'Parte'],
      ranked(sales, storeOf, grossOf).map(({ key, members, cents }) => [
        key,
        members.length,
        money(cents),
        percent(cents, sold),
      ]),
    ),
    'Las devoluciones ya están restadas.',
  )
}

const costOf = (sales: CardSale[]) => sumOf(sales, costCents)

function* promotionCosts(ask: Ask): Steps {
  const { sales, when, lookUp, nothing } = salesOf(ask)
  const promoted = sales.filter(isPromoted)
  yield lookUp
  if (!promoted.length) return yield nothing
  const campaigns = sumOf(promoted, ({ campaignCents }) => campaignCents ?? 0)
  yield say(
    `${when} las cuotas te costaron **${money(costOf(promoted))}** con IVA, sobre ${money(grossOf(promoted))} vendidos en promoción.`,
    campaigns > 0 && `Aparte pusiste ${money(campaigns)} en campañas de los bancos.`,
    table(
      ['Sucursal', 'Vendido', 'Costo'],
      ranked(promoted, storeOf, costOf).map(({ key, members, cents }) => [key, money(grossOf(members)), money(cents)]),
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
