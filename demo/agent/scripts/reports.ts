// Files made from the company's records: a spreadsheet, a presentation and a PDF.

import { daysBetween } from '#locale/calendar.ts'
import { formatDate } from '#locale/formatDates.ts'
import type { Invoice } from '../../company/trade/transactions.ts'
import { formatVoucherNumber } from '../../company/trade/vouchers.ts'
import { deliverFile } from '../../files/deliverFile.ts'
import { writePdfReport } from '../../files/write/pdfReport.ts'
import { writePresentation } from '../../files/write/presentation.ts'
import { type Sheet, writeWorkbook } from '../../files/write/workbook.ts'
import { findRequestedInvoices } from '../findRequestedInvoices.ts'
import {
  describeDollarTotal,
  describeInvoiceCount,
  formatMoney,
  formatPercent,
  groupAndSortBySum,
  isInPesos,
  netOf,
  pluralize,
  recordsForQuestion,
  resultWithSource,
  storeName,
  totalOf,
  vatOf,
} from '../recordsForQuestion.ts'
import { offer, type Script, type ScriptContext, type Steps, say, toolCall } from '../script.ts'

/**
 * The order must match sumNetVatAndTotal, because rows and columns are joined by position only.
 */
const AMOUNTS: Sheet['columns'] = [
  ['Neto', 17, 'cents'],
  ['IVA', 16, 'cents'],
  ['Total', 17, 'cents'],
]
/**
 * Takes a list so that a detail row, with one invoice, and a summary row, with a whole group, use
 * the same calculation.
 */
const sumNetVatAndTotal = (invoices: Invoice[]) => [netOf(invoices), vatOf(invoices), totalOf(invoices)]

const customerName = ({ customer }: Invoice) => customer.name

/**
 * Here sales holds only the invoices in pesos, while all keeps the other currencies too, for the
 * sentence about dollars. The lookup step is returned, not run, so each caller must yield read
 * itself.
 */
function findRequestedSales(context: ScriptContext) {
  const { period, invoices, pesos, lookUp } = findRequestedInvoices(context)
  return { period, all: invoices, sales: pesos, read: lookUp, title: `Ventas ${period.label}` }
}

/**
 * Delivers a workbook with one row per invoice and a summary by branch, plus a summary by customer
 * if the question mentions customers.
 */
function* deliverSalesWorkbook(context: ScriptContext): Steps {
  const { period, all, sales, read, title } = findRequestedSales(context)
  // Each row has the group's key, its number of invoices and three amounts, which fills the two
  // columns declared here plus AMOUNTS. Groups are ranked by their total with VAT.
  const summarySheet = (heading: string, keyOf: (sale: Invoice) => string): Sheet => ({
    name: `Por ${heading.toLowerCase()}`,
    title: `${title}, en pesos`,
    columns: [[heading, 26, 'text'], ['Comprobantes', 14, 'count'], ...AMOUNTS],
    rows: groupAndSortBySum(sales, keyOf, totalOf).map(({ key, members }) => [
      key,
      members.length,
      ...sumNetVatAndTotal(members),
    ]),
  })
  const byCustomer = /cliente/.test(context.words)
  const sheets: Sheet[] = [
    {
      name: 'Facturas',
      title: `${title}, en pesos`,
      columns: [
        ['Factura', 19, 'text'],
        ['Fecha', 13, 'day'],
        ['Cliente', 26, 'text'],
        ['Sucursal', 15, 'text'],
        ...AMOUNTS,
      ],
      rows: sales.map((sale) => [
        formatVoucherNumber(sale),
        sale.date,
        customerName(sale),
        storeName(sale),
        ...sumNetVatAndTotal([sale]),
      ]),
    },
    summarySheet('Sucursal', storeName),
    ...(byCustomer ? [summarySheet('Cliente', customerName)] : []),
  ]
  yield read
  // A slash would act as a folder separator in a file name, so a title such as "Ventas 1/2"
  // becomes "Ventas 1-2". The row counts are taken from the same sheets that are written, so they
  // cannot differ from the file.
  yield* deliverFile(context, {
    name: `${title}.xlsx`.replaceAll('/', '-'),
    content: writeWorkbook(sheets),
    sheets: sheets.map(({ name, rows }) => ({ nombre: name, filas: rows.length })),
  })
  yield say(
    `La planilla tiene ${describeInvoiceCount(sales)} en pesos por **${formatMoney(totalOf(sales))}**, con el resumen por sucursal${byCustomer ? ' y por cliente' : ''}.`,
    describeDollarTotal(all),
    !byCustomer && '¿Le sumo una hoja por cliente?',
  )
  // Repeats the question with "por cliente" added, so that it matches this script again and also
  // passes the test for byCustomer. The second answer then has the extra sheet and makes no
  // further offer. The period's label is included to keep the same period.
  if (!byCustomer) yield offer(`${context.words} por cliente, ${period.label}`)
}

function* deliverSalesPresentation(context: ScriptContext): Steps {
  const { all, sales, read, title } = findRequestedSales(context)
  const total = totalOf(sales)
  // Lists the five largest groups, but takes each percentage from the total of all sales in pesos.
  // The shares on a slide can therefore add up to less than 100%.
  const listLargest = (keyOf: (sale: Invoice) => string) =>
    groupAndSortBySum(sales, keyOf, totalOf)
      .slice(0, 5)
      .map(({ key, cents }) => `${key}: ${formatMoney(cents)} (${formatPercent(cents, total)})`)
  // Each inner array is one slide. Customers are counted by distinct name, so two customers with
  // the same name count as one.
  const slides = [
    [
      title,
      `${formatMoney(total)} facturados en pesos, con IVA`,
      describeInvoiceCount(sales),
      pluralize(new Set(sales.map(customerName)).size, 'cliente'),
    ],
    ['Por sucursal', ...listLargest(storeName)],
    ['Los clientes que más compraron', ...listLargest(customerName)],
  ]
  yield read
  yield* deliverFile(context, {
    name: `${title}.pptx`.replaceAll('/', '-'),
    content: writePresentation(slides),
    slides: slides.length,
  })
  // The number of slides is written out in this sentence, so it must change together with the
  // slides array.
  yield say(
    'Son tres diapositivas: el total, las sucursales y los clientes que más compraron.',
    describeDollarTotal(all),
  )
}

/**
 * Delivers a PDF of the unpaid invoices, or only of the overdue ones if the question says so. The
 * tool result covers every currency, while the table and its total are in pesos.
 */
function* deliverUnpaidReport(context: ScriptContext): Steps {
  const { sales, isUnpaid, sumOwedCents } = recordsForQuestion(context)
  const onlyOverdue = /vencid/.test(context.words)
  // Dates are compared as text, which needs a format with the year first. An invoice due today is
  // not overdue yet, because the comparison is strict.
  const all = sales.filter((sale) => isUnpaid(sale) && (!onlyOverdue || sale.due < context.today))
  // The filter makes a new array, so sorting by due date leaves the order of all unchanged.
  const listed = all.filter(isInPesos).sort((a, b) => a.due.localeCompare(b.due))
  const title = onlyOverdue ? 'Facturas vencidas' : 'Facturas por cobrar'
  // An invoice due on the 1st shows a delay of 3 days on the 4th. One that is due today or later
  // gets an empty cell.
  const formatDelay = (due: string) => (due < context.today ? pluralize(daysBetween(due, context.today), 'día') : '')
  yield toolCall('consultar_facturacion', { estado: 'impagas' }, resultWithSource('Facturación', all))
  // The lookup reports the same invoices that the report draws on, before the file is delivered.
  // Balances come from sumOwedCents and not from the invoice totals. The last row pads the total
  // with empty cells to keep it in the fifth column.
  yield* deliverFile(context, {
    name: `${title}.pdf`,
    content: writePdfReport({
      title,
      subtitle: `${context.session.organization.name} · al ${formatDate(context.today)} · en pesos`,
      columns: [
        ['Cliente', 56],
        ['Factura', 240],
        ['Vence', 335],
        ['Atraso', 405],
        ['Saldo', 0],
      ],
      rows: [
        ...listed.map((sale) => [
          customerName(sale),
          formatVoucherNumber(sale),
          formatDate(sale.due),
          formatDelay(sale.due),
          formatMoney(sumOwedCents([sale])),
        ]),
        ['Total', '', '', '', formatMoney(sumOwedCents(listed))],
      ],
    }),
  })
  // Passing sumOwedCents makes the dollar sentence count what is still owed, like the table, and
  // not the full invoice amounts.
  yield say(
    `El informe lista ${pluralize(listed.length, 'factura')} por **${formatMoney(sumOwedCents(listed))}**, por orden de vencimiento.`,
    describeDollarTotal(all, sumOwedCents),
  )
}

/**
 * These scripts hand out files, so they need the permission to export as well as the one to see
 * invoices.
 */
const invoicing = { reads: 'invoices', needs: ['ver_facturacion', 'exportar'] } as const

/**
 * Each pattern accepts the format and the subject in either order. The verb "exporta" counts only
 * before "ventas".
 */
export default [
  {
    ...invoicing,
    when: /(planilla|excel|xlsx|exporta).*ventas|ventas.*(planilla|excel|xlsx)/,
    example: 'Armame una planilla con las ventas del mes pasado.',
    steps: deliverSalesWorkbook,
  },
  {
    ...invoicing,
    when: /(presentacion|diapositivas).*ventas|ventas.*(presentacion|diapositivas)/,
    example: 'Armame una presentación de las ventas del mes pasado.',
    steps: deliverSalesPresentation,
  },
  {
    ...invoicing,
    when: /\bpdf\b.*(vencid|por cobrar|impag)|(vencid|por cobrar|impag).*\bpdf\b/,
    example: 'Quiero un PDF con las facturas por cobrar.',
    steps: deliverUnpaidReport,
  },
] satisfies Script[]
