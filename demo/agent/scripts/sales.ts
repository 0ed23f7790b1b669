/*
 * Answers questions about sales, best-selling products, profitability and a budget basis. The
 * first three start from findSales, yield its lookup, and stop with a fixed sentence if the period
 * has no sales in pesos. Products and profitability then split the invoices into lines with
 * listSoldLines and group these. The budget basis ignores the period and reads the same months of
 * the year before.
 */
import { capitalize } from '#base/text.ts'
import { addDays, addMonths, daysBetween, monthOf, monthRange } from '#locale/calendar.ts'
import { formatNumber } from '#locale/formatNumbers.ts'
import { sumGrossCents } from '../../company/money/calculations.ts'
import { calculateIncludedVat } from '../../company/money/concepts.ts'
import { priceLevel } from '../../company/scale.ts'
import { sumOf } from '../../company/sums.ts'
import type { Invoice } from '../../company/trade/transactions.ts'
import { findRequestedInvoices } from '../findRequestedInvoices.ts'
import { isDayWithin, monthName } from '../periods.ts'
import {
  describeDollarTotal,
  describeInvoiceCount,
  formatMarkdownTable,
  formatMoney,
  formatPercent,
  groupAndSortBySum,
  isInPesos,
  negateIfCreditNote,
  netOf,
  recordsForQuestion,
  resultWithSource,
  storeName,
  totalOf,
} from '../recordsForQuestion.ts'
import { type Script, type ScriptContext, type Steps, say, think, toolCall } from '../script.ts'

/**
 * Returns the lines of the invoices with their net amounts and costs, both negative for a credit note. The costs are
 * calculated with the prices of the invoice's date.
 */
const listSoldLines = (invoices: Invoice[], today: string) =>
  invoices.flatMap((invoice) =>
    invoice.lines.map(({ product, description, quantity, netCents }) => ({
      product,
      description,
      units: negateIfCreditNote(invoice, quantity),
      netCents: negateIfCreditNote(invoice, netCents),
      costCents:
        negateIfCreditNote(invoice, quantity * (product?.costCents ?? 0)) *
        priceLevel(daysBetween(invoice.date, today)),
    })),
  )
/**
 * Derived from listSoldLines, so a field added there reaches the sums below without a second
 * declaration.
 */
type Line = ReturnType<typeof listSoldLines>[number]
const sumNetCents = (lines: Line[]) => sumOf(lines, ({ netCents }) => netCents)
/**
 * Credit notes reduce the margin by what the sale had added: a net of -1000 and a cost of -600
 * give -400. A line without a product has a cost of 0, so its whole net amount counts as margin.
 */
const sumMargin = (lines: Line[]) => sumOf(lines, ({ netCents, costCents }) => netCents - costCents)

/**
 * Adds two things to the requested invoices: the sales outside the period, which answerSales needs
 * for its comparison, and a ready step for an empty period. That step mentions dollars, because a
 * period without pesos may still have dollar invoices.
 */
function findSales(context: ScriptContext) {
  const asked = findRequestedInvoices(context)
  const noSalesStep = say(`No hay ventas en pesos ${asked.period.label}.`, describeDollarTotal(asked.invoices))
  return { ...asked, sales: recordsForQuestion(context).sales, noSalesStep }
}

function* answerSales(context: ScriptContext): Steps {
  const { period, sales, invoices, pesos, lookUp, noSalesStep } = findSales(context)
  yield lookUp
  // The test comes after the lookup, so the answer shows that the records were read. Stopping here
  // also keeps the percentages below from being taken of an empty list.
  if (!pesos.length) return yield noSalesStep
  const total = totalOf(pesos)
  // Both ends belong to the period, hence the added day: the 1st to the 31st is 30 days apart but
  // counts as 31.
  const days = daysBetween(period.desde, period.hasta) + 1
  // A period of the same length that ends the day before. For the 11th to the 20th, which is 10
  // days, it runs from the 1st to the 10th.
  const earlier = { desde: addDays(period.desde, -days), hasta: addDays(period.desde, -1) }
  // Single days and periods over 31 days get no comparison. Neither does a period whose
  // predecessor starts before the first sale, as it would be compared with incomplete records.
  // This relies on sales being in date order.
  const comparable = days > 1 && days <= 31 && earlier.desde >= (sales[0]?.date ?? '')
  // A 0 means there is nothing to compare with. The sentence below needs an amount above 0, which
  // also rules out a division by zero and a negative base caused by credit notes. With 120 now and
  // 100 before, it says 20% more.
  const before = comparable ? totalOf(sales.filter((sale) => isInPesos(sale) && isDayWithin(earlier, sale.date))) : 0
  // Only the eight largest customers are listed, but branches are listed in full. Percentages are
  // taken from the whole total in both cases, so the customers' shares may not reach 100%.
  const [heading, groups] = /cliente|quien/.test(context.words)
    ? ['Cliente', groupAndSortBySum(pesos, ({ customer }) => customer.name, totalOf).slice(0, 8)]
    : ['Sucursal', groupAndSortBySum(pesos, storeName, totalOf)]
  yield say(
    `${capitalize(period.label)} facturaste **${formatMoney(total)}** con IVA, en ${describeInvoiceCount(pesos)}.`,
    before > 0 &&
      `Es un ${formatPercent(Math.abs(total - before), before)} ${total >= before ? 'más' : 'menos'} que en los ${days} días anteriores (${formatMoney(before)}).`,
    groups.length > 1 &&
      formatMarkdownTable(
        [heading, 'Comprobantes', 'Importe', '% del total'],
        groups.map(({ key, members, cents }) => [key, members.length, formatMoney(cents), formatPercent(cents, total)]),
      ),
    describeDollarTotal(invoices),
  )
}

function* answerBestProducts(context: ScriptContext): Steps {
  const { period, pesos, lookUp, noSalesStep } = findSales(context)
  yield lookUp
  if (!pesos.length) return yield noSalesStep
  // Groups by the line's description and not by its product, so lines without a product are ranked
  // too. The ranking follows the net amount, not the units.
  const products = groupAndSortBySum(
    listSoldLines(pesos, context.demo.today()),
    ({ description }) => description,
    sumNetCents,
  )
  yield say(
    `Lo que más vendiste ${period.label}, en pesos y sin IVA:`,
    formatMarkdownTable(
      ['Producto', 'Unidades', 'Importe'],
      products
        .slice(0, 8)
        .map(({ key, members, cents }) => [
          key,
          formatNumber(sumOf(members, ({ units }) => units)),
          formatMoney(cents),
        ]),
    ),
  )
}

/**
 * Works out the gross margin in total and for each product line, with costs at the price level of
 * each invoice's date.
 */
function* answerProfitability(context: ScriptContext): Steps {
  const { period, pesos, lookUp, noSalesStep } = findSales(context)
  yield think('El margen es lo facturado sin IVA menos el costo de lo vendido. Lo calculo por línea de producto.')
  yield lookUp
  if (!pesos.length) return yield noSalesStep
  const sold = listSoldLines(pesos, context.demo.today())
  // The set keeps a product that was sold several times from being repeated in the tool result.
  yield toolCall('ver_stock', {}, resultWithSource('Stock', [...new Set(sold.map(({ product }) => product))]))
  // Since the groups are summed with sumMargin, cents is the margin here, and the lines are ranked
  // by it and not by sales. A line with net sales of 1000 and a cost of 600 shows a margin of 400,
  // or 40%.
  yield say(
    `${capitalize(period.label)} las facturas en pesos dejaron un margen bruto de **${formatMoney(sumMargin(sold))}**, el ${formatPercent(sumMargin(sold), sumNetCents(sold))} de lo facturado sin IVA.`,
    formatMarkdownTable(
      ['Línea', 'Ventas', 'Margen', 'Sobre ventas'],
      groupAndSortBySum(sold, ({ product }) => product?.line ?? 'Sin línea', sumMargin).map(
        ({ key, members, cents }) => [
          key,
          formatMoney(sumNetCents(members)),
          formatMoney(cents),
          formatPercent(cents, sumNetCents(members)),
        ],
      ),
    ),
    'Es antes de sueldos, fletes e impuestos.',
  )
}

function* answerBudgetBasis(context: ScriptContext): Steps {
  const { company, filterVisible, sales, purchases } = recordsForQuestion(context)
  const cardSales = filterVisible(company.money.cardSales)
  const months = [1, 2, 3, 4, 5, 6].map((ahead) => {
    // Starts with next month. In June the list runs from July to December and reads July to
    // December of the previous year. The last month read is six months back, so each one is
    // complete.
    const month = addMonths(monthOf(context.today), ahead)
    const yearBefore = monthRange(addMonths(month, -12))
    // Asks only for a date and a currency, so the same test fits invoices, purchases and card
    // sales.
    const isInMonth = (record: { date: string; currency: string }) =>
      isInPesos(record) && isDayWithin(yearBefore, record.date)
    // Card sales are summed with VAT, so the included VAT is taken off below before they are added
    // to the net invoices. Without that step the two amounts would not be comparable.
    const byCard = sumGrossCents(cardSales.filter(isInMonth))
    return {
      month,
      sold: netOf(sales.filter(isInMonth)) + byCard - calculateIncludedVat(byCard),
      bought: netOf(purchases.filter(isInMonth)),
    }
  })
  yield think('Tomo como base los mismos meses del año anterior, con sus temporadas altas y bajas.')
  yield toolCall('consultar_facturacion', {}, resultWithSource('Facturación', sales), 1300)
  yield toolCall('ver_compras', {}, resultWithSource('Compras', purchases))
  yield say(
    `Si los próximos seis meses son iguales a los del año anterior, después de pagar las compras quedan **${formatMoney(sumOf(months, ({ sold, bought }) => sold - bought))}**, en pesos y sin IVA.`,
    formatMarkdownTable(
      ['Mes', 'Ventas', 'Compras', 'Diferencia'],
      months.map(({ month, sold, bought }) => [
        capitalize(monthName(month)),
        formatMoney(sold),
        formatMoney(bought),
        formatMoney(sold - bought),
      ]),
    ),
    'Las ventas suman facturas y tarjetas. Es solo un punto de partida: no incluye inflación, sueldos ni impuestos.',
  )
}

const invoicing = { reads: 'invoices', needs: 'ver_facturacion' } as const
const accounting = { reads: 'invoices', needs: 'ver_contabilidad' } as const

/**
 * The patterns overlap, so the narrower subjects have the higher priorities. "Productos más
 * vendidos" matches both of the first two patterns, and priority 2 favors the answer about
 * products. The lookbehinds keep "no se vende" from counting as a question about sales.
 */
export default [
  {
    ...invoicing,
    priority: 1,
    when: /\b(venta|(?<!\bno (se )?)vend[iea]|factur(amos|aste|e\b|ado|acion)|(mejor(es)?|principal(es)?) clientes?|nos compran? mas|sales)/,
    example: '¿Cuánto vendimos el mes pasado?',
    steps: answerSales,
  },
  {
    ...invoicing,
    priority: 2,
    when: /mas (se )?vend|producto.*((?<!\bno (se )?)vend|venta)|(vend|venta).*producto|\bque (se )?vende(mos|n)? mas/,
    example: '¿Cuáles son los productos más vendidos?',
    steps: answerBestProducts,
  },
  {
    ...accounting,
    priority: 3,
    when: /rentab|marge|gananci|gan(amos|e)\b/,
    example: '¿Qué rentabilidad dejó cada línea?',
    steps: answerProfitability,
  },
  {
    ...accounting,
    priority: 4,
    when: /presupuesto.*(mes|ano)|proyec(cion|ta)/,
    example: 'Armame una base de presupuesto para los próximos seis meses.',
    steps: answerBudgetBasis,
  },
] satisfies Script[]
