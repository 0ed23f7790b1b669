/*
 * Answers requests for open invoices, the latest vouchers and the list of customers. Each answer
 * takes the records the user may see from recordsForQuestion, narrows and orders them, and yields
 * a tool call followed by a short message. The tool result joins the output of resultWithSource
 * with the fields that a list or card displays. Long lists are cut for display while the counts
 * cover all the records. Sums of money owed keep pesos apart from dollars.
 */
import { path } from '#core/api/path.ts'
import type { Invoice, InvoiceState } from '../../company/trade/transactions.ts'
import { formatVoucherNumber } from '../../company/trade/vouchers.ts'
import { centsToUnits } from '../../routes/units.ts'
import {
  describeDollarTotal,
  formatMoney,
  groupAndSortBySum,
  isInPesos,
  pluralize,
  recordsForQuestion,
  resultWithSource,
} from '../recordsForQuestion.ts'
import { type Script, type ScriptContext, type Steps, say, toolCall } from '../script.ts'

/**
 * Limits the rows sent with the open invoices, not their count: with 9 open, the result has 6
 * items and a total of 9.
 */
const PAGE = 6
/**
 * Limits the rows of the customer table. The full number goes along in total_filas.
 */
const LOADED_CUSTOMERS = 40

/**
 * Also decides which invoices answerLatestVouchers includes: a state without a label is filtered
 * out. Adding a label here therefore adds those invoices to that answer.
 */
const STATE_LABELS: Partial<Record<InvoiceState, string>> = {
  issued: 'Emitida',
  rejected: 'Rechazada por ARCA',
  review: 'En revisión',
}

/**
 * Reshapes an invoice into the nested form of the list and copies only these fields, so the rest
 * of the customer record stays out of the result.
 */
const toListedInvoice = ({ customer, date, state, mode, due, totalCents, currency }: Invoice) => ({
  customer: { name: customer.name },
  date,
  state,
  issuerSnapshot: { mode },
  paymentDue: due,
  totals: { totalCents },
  currency,
})

function* answerOpenInvoices(context: ScriptContext): Steps {
  const { sales, isUnpaid, sumOwedCents } = recordsForQuestion(context)
  // The filter makes a new array, so sorting doesn't reorder the shared sales. Due days are
  // compared as text, which puts the oldest first as long as they are written with the year first.
  const open = sales.filter(isUnpaid).sort((a, b) => a.due.localeCompare(b.due))
  const page = { items: open.slice(0, PAGE).map(toListedInvoice), total: open.length }
  // The page is spread last, so its items and total win over fields of the same name from the
  // source.
  yield toolCall(
    'consultar_facturacion',
    { estado: 'impagas' },
    { ...resultWithSource('Facturación', open), ...page },
    1200,
  )
  // The amount and the count cover pesos only, and the next paragraph covers dollars. Both use
  // what is still owed, whereas the rows show full totals, hence the closing explanation.
  yield say(
    `Quedan **${formatMoney(sumOwedCents(open.filter(isInPesos)))}** por cobrar en ${pluralize(open.filter(isInPesos).length, 'factura')} en pesos.`,
    describeDollarTotal(open, sumOwedCents),
    open.length > 0 &&
      'La lista empieza por el vencimiento más antiguo, y muestra el total de cada factura sin restar los pagos parciales. Lo que falta cobrar de cada una está en [Cobros y saldos](/facturacion?tab=overview).',
  )
}

function* answerLatestVouchers(context: ScriptContext): Steps {
  const { filterVisible, trade } = recordsForQuestion(context)
  // Keeps production invoices without an associated voucher, takes the last eight in record order
  // and turns them round so that the newest comes first. The reversal acts on the copy made by
  // slice and leaves the trade records alone.
  const latest = filterVisible(trade.invoices)
    .filter(({ state, mode, associated }) => STATE_LABELS[state] && mode === 'production' && !associated)
    .slice(-8)
    .reverse()
  // An invoice for which formatVoucherNumber gives nothing is shown by its id, so no row lacks a
  // name.
  const comprobantes = latest.map((invoice) => ({
    cliente: invoice.customer.name,
    comprobante: formatVoucherNumber(invoice) || invoice.id,
    conceptos: invoice.lines.map(({ description }) => description),
    fecha: invoice.date,
    totalCentavos: invoice.totalCents,
    moneda: invoice.currency,
    estado: STATE_LABELS[invoice.state],
    abrir: path`/facturacion?invoice=${invoice.id}`,
  }))
  // Counted within the same eight or fewer: with one rejected and one in review out of eight, the
  // message says six.
  const issued = latest.filter(({ state }) => state === 'issued').length
  yield toolCall(
    'consultar_facturacion',
    {},
    { ...resultWithSource('Facturación', latest), card: 'comprobantes', comprobantes },
  )
  yield say(`De las últimas ${latest.length} facturas que se mandaron a ARCA, quedaron emitidas **${issued}**.`)
}

function* answerCustomers(context: ScriptContext): Steps {
  const { sales, sumOwedCents } = recordsForQuestion(context)
  // Groups all sales but adds up only unpaid pesos. A customer who has paid everything, or owes
  // only dollars, stays in the list with a balance of zero.
  const buyers = groupAndSortBySum(
    sales,
    ({ customer }) => customer,
    (invoices) => sumOwedCents(invoices.filter(isInPesos)),
  )
  // The keys must match the fields of the rows below, and their order is the order of the columns.
  // Each value holds the heading and the kind of data.
  const columns = {
    nombre: ['Cliente', 'texto'],
    saldo: ['Saldo en pesos', 'monto'],
    plazo: ['Plazo (días)', 'numero'],
    ultima: ['Última factura', 'fecha'],
    activo: ['Activo', 'si_no'],
  }
  // Object.entries turns the columns into the list of fields. The last invoice is the final member
  // of the group in record order, and balances are converted from cents at this point, after
  // sorting.
  yield toolCall(
    'consultar_objeto',
    { objeto: 'Clientes' },
    {
      ...resultWithSource('Clientes', buyers),
      card: 'lista_objetos',
      objeto: 'Clientes',
      campos_vista: Object.entries(columns).map(([clave, [nombre, tipo]]) => ({ clave, nombre, tipo })),
      filas_vista: buyers.slice(0, LOADED_CUSTOMERS).map(({ key, members, cents }) => ({
        nombre: key.name,
        saldo: centsToUnits(cents),
        plazo: key.termDays,
        ultima: members.at(-1)?.date,
        activo: key.active,
      })),
      total_filas: buyers.length,
    },
  )
  yield say(`Les facturaste a **${pluralize(buyers.length, 'cliente')}**. Primero están los que más deben.`)
}

const invoicing = { reads: 'invoices', needs: 'ver_facturacion' } as const

/**
 * The middle words of the first pattern are optional, so both "facturas abiertas" and "facturas
 * que siguen abiertas" match.
 */
export default [
  {
    ...invoicing,
    when: /facturas (que )?(siguen |estan |quedan |hay )?abiertas/,
    example: '¿Qué facturas siguen abiertas?',
    steps: answerOpenInvoices,
  },
  {
    ...invoicing,
    when: /ultimos comprobantes|ultimas facturas emitidas/,
    example: 'Mostrame los últimos comprobantes.',
    steps: answerLatestVouchers,
  },
  {
    ...invoicing,
    when: /(lista|tabla) de clientes/,
    example: 'Mostrame la lista de clientes.',
    steps: answerCustomers,
  },
] satisfies Script[]
