// Files made from the company's records: a spreadsheet, a presentation and a PDF.

import { daysBetween } from '#locale/calendar.ts'
import { formatDate } from '#locale/formatDates.ts'
import type { Invoice } from '../../company/trade/transactions.ts'
import { formatVoucherNumber } from '../../company/trade/vouchers.ts'
import { deliver } from '../../files/deliver.ts'
import { writePdfReport } from '../../files/write/pdfReport.ts'
import { writePresentation } from '../../files/write/presentation.ts'
import { type Sheet, writeWorkbook } from '../../files/write/workbook.ts'
import {
  countInvoices,
  dollarsApart,
  formatMoney,
  formatPercent,
  isInPesos,
  netOf,
  pluralize,
  ranked,
  readFrom,
  recordsForQuestion,
  storeOf,
  totalOf,
  vatOf,
} from '../recordsForQuestion.ts'
import { requestedSales } from '../requestedSales.ts'
import { offer, type Script, type ScriptContext, type Steps, say, toolCall } from '../script.ts'

const AMOUNTS: Sheet['columns'] = [
  ['Neto', 17, 'cents'],
  ['IVA', 16, 'cents'],
  ['Total', 17, 'cents'],
]
const amountsOf = (invoices: Invoice[]) => [netOf(invoices), vatOf(invoices), totalOf(invoices)]

const customerOf = ({ customer }: Invoice) => customer.name

function salesOf(ask: ScriptContext) {
  const { period, invoices, pesos, lookUp } = requestedSales(ask)
  return { period, all: invoices, sales: pesos, read: lookUp, title: `Ventas ${period.label}` }
}

function* salesWorkbook(ask: ScriptContext): Steps {
  const { period, all, sales, read, title } = salesOf(ask)
  const summary = (heading: string, keyOf: (sale: Invoice) => string): Sheet => ({
    name: `Por ${heading.toLowerCase()}`,
    title: `${title}, en pesos`,
    columns: [[heading, 26, 'text'], ['Comprobantes', 14, 'count'], ...AMOUNTS],
    rows: ranked(sales, keyOf, totalOf).map(({ key, members }) => [key, members.length, ...amountsOf(members)]),
  })
  const byCustomer = /cliente/.test(ask.words)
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
        customerOf(sale),
        storeOf(sale),
        ...amountsOf([sale]),
      ]),
    },
    summary('Sucursal', storeOf),
    ...(byCustomer ? [summary('Cliente', customerOf)] : []),
  ]
  yield read
  yield* deliver(ask, {
    name: `${title}.xlsx`.replaceAll('/', '-'),
    content: writeWorkbook(sheets),
    sheets: sheets.map(({ name, rows }) => ({ nombre: name, filas: rows.length })),
  })
  yield say(
    `La planilla tiene ${countInvoices(sales)} en pesos por **${formatMoney(totalOf(sales))}**, con el resumen por sucursal${byCustomer ? ' y por cliente' : ''}.`,
    dollarsApart(all),
    !byCustomer && '¿Le sumo una hoja por cliente?',
  )
  if (!byCustomer) yield offer(`${ask.words} por cliente, ${period.label}`)
}

function* salesPresentation(ask: ScriptContext): Steps {
  const { all, sales, read, title } = salesOf(ask)
  const total = totalOf(sales)
  const largest = (keyOf: (sale: Invoice) => string) =>
    ranked(sales, keyOf, totalOf)
      .slice(0, 5)
      .map(({ key, cents }) => `${key}: ${formatMoney(cents)} (${formatPercent(cents, total)})`)
  const slides = [
    [
      title,
      `${formatMoney(total)} facturados en pesos, con IVA`,
      countInvoices(sales),
      pluralize(new Set(sales.map(customerOf)).size, 'cliente'),
    ],
    ['Por sucursal', ...largest(storeOf)],
    ['Los clientes que más compraron', ...largest(customerOf)],
  ]
  yield read
  yield* deliver(ask, {
    name: `${title}.pptx`.replaceAll('/', '-'),
    content: writePresentation(slides),
    slides: slides.length,
  })
  yield say('Son tres diapositivas: el total, las sucursales y los clientes que más compraron.', dollarsApart(all))
}

function* unpaidReport(ask: ScriptContext): Steps {
  const { sales, isUnpaid, owedOn } = recordsForQuestion(ask)
  const onlyOverdue = /vencid/.test(ask.words)
  const all = sales.filter((sale) => isUnpaid(sale) && (!onlyOverdue || sale.due < ask.today))
  const listed = all.filter(isInPesos).sort((a, b) => a.due.localeCompare(b.due))
  const title = onlyOverdue ? 'Facturas vencidas' : 'Facturas por cobrar'
  const delay = (due: string) => (due < ask.today ? pluralize(daysBetween(due, ask.today), 'día') : '')
  yield toolCall('consultar_facturacion', { estado: 'impagas' }, readFrom('Facturación', all))
  yield* deliver(ask, {
    name: `${title}.pdf`,
    content: writePdfReport({
      title,
      subtitle: `${ask.session.organisation.name} · al ${formatDate(ask.today)} · en pesos`,
      columns: [
        ['Cliente', 56],
        ['Factura', 240],
        ['Vence', 335],
        ['Atraso', 405],
        ['Saldo', 0],
      ],
      rows: [
        ...listed.map((sale) => [
          customerOf(sale),
          formatVoucherNumber(sale),
          formatDate(sale.due),
          delay(sale.due),
          formatMoney(owedOn([sale])),
        ]),
        ['Total', '', '', '', formatMoney(owedOn(listed))],
      ],
    }),
  })
  yield say(
    `El informe lista ${pluralize(listed.length, 'factura')} por **${formatMoney(owedOn(listed))}**, por orden de vencimiento.`,
    dollarsApart(all, owedOn),
  )
}

const invoicing = { reads: 'invoices', needs: ['ver_facturacion', 'exportar'] } as const

export default [
  {
    ...invoicing,
    when: /(planilla|excel|xlsx|exporta).*ventas|ventas.*(planilla|excel|xlsx)/,
    example: 'Armame una planilla con las ventas del mes pasado.',
    steps: salesWorkbook,
  },
  {
    ...invoicing,
    when: /(presentacion|diapositivas).*ventas|ventas.*(presentacion|diapositivas)/,
    example: 'Armame una presentación de las ventas del mes pasado.',
    steps: salesPresentation,
  },
  {
    ...invoicing,
    when: /\bpdf\b.*(vencid|por cobrar|impag)|(vencid|por cobrar|impag).*\bpdf\b/,
    example: 'Quiero un PDF con las facturas por cobrar.',
    steps: unpaidReport,
  },
] satisfies Script[]
