import { capitalize, foldForSearch } from '#base/text.ts'
import { hasPermission } from '#core/access.ts'
import { daysBetween } from '#locale/calendar.ts'
import { formatDate } from '#locale/formatDates.ts'
import { signatureOf } from '../../areas/mail/sampleDrafts.ts'
import { sumOf } from '../../company/sums.ts'
import { billedCents, sumSettledCents } from '../../company/trade/calculations.ts'
import { CUSTOMER_NAMES } from '../../company/trade/names.ts'
import type { Invoice } from '../../company/trade/transactions.ts'
import { formatVoucherNumber } from '../../company/trade/vouchers.ts'
import { createMailDraft } from '../mailDrafts.ts'
import { isDayWithin, periodInMessage } from '../periods.ts'
import {
  describeDollarTotal,
  findCustomerInMessage,
  formatMarkdownTable,
  formatMoney,
  formatPercent,
  groupAndSortBySum,
  isInPesos,
  pluralize,
  recordsForQuestion,
  resultWithSource,
  totalOf,
} from '../recordsForQuestion.ts'
import { offer, type Script, type ScriptContext, type Steps, say, think, toolCall } from '../script.ts'

const LARGEST = 4

function findDebts(context: ScriptContext) {
  const { sales, isUnpaid, sumOwedCents } = recordsForQuestion(context)
  const open = sales.filter(isUnpaid)
  const overdue = open.filter(({ due }) => due < context.today)
  return {
    open,
    overdue,
    sumOwedCents,
    debtors: groupAndSortBySum(overdue.filter(isInPesos), ({ customer }) => customer, sumOwedCents),
  }
}

function* answerOverdueInvoices(context: ScriptContext): Steps {
  if (findCustomerInMessage(context)) return yield* answerCustomerAccount(context)
  const { open, overdue, debtors, sumOwedCents } = findDebts(context)
  const total = sumOf(debtors, ({ cents }) => cents)
  const largest = debtors.slice(0, LARGEST)
  const notDue = open.filter((invoice) => isInPesos(invoice) && invoice.due >= context.today)
  yield think('Busco las facturas impagas, separo las que ya vencieron y las ordeno por cliente.')
  yield toolCall('consultar_facturacion', { estado: 'impagas' }, resultWithSource('Facturación', open), 1400)
  yield toolCall('consultar_objeto', { objeto: 'Clientes' }, { cantidad: debtors.length })
  yield say(
    debtors.length
      ? `Hay **${formatMoney(total)}** vencidos en ${pluralize(overdue.filter(isInPesos).length, 'factura')} de ${pluralize(debtors.length, 'cliente')}. Los de esta tabla deben el ${formatPercent(
          sumOf(largest, ({ cents }) => cents),
          total,
        )}.`
      : 'No hay facturas en pesos vencidas.',
    formatMarkdownTable(
      ['Cliente', 'Facturas', 'Mayor atraso', 'Vencido'],
      largest.map(({ key, members, cents }) => [
        key.name,
        members.length,
        pluralize(Math.max(...members.map(({ due }) => daysBetween(due, context.today))), 'día'),
        formatMoney(cents),
      ]),
    ),
    debtors.length > largest.length && 'Los demás están en [Cobros y saldos](/facturacion?tab=overview).',
    describeDollarTotal(overdue, sumOwedCents),
    `Quedan además ${formatMoney(sumOwedCents(notDue))} por cobrar que todavía no vencieron.${debtors.length ? ' ¿Preparo los recordatorios?' : ''}`,
  )
  yield offer('recordatorios de pago')
}

type CentsOf = (records: Invoice[]) => number

/** Groups invoices by currency, because pesos and dollars are never added. */
const sumByCurrency = (records: Invoice[], centsOf: CentsOf) =>
  groupAndSortBySum(records, ({ currency }) => currency, centsOf)
const formatSums = (sums: ReturnType<typeof sumByCurrency>) =>
  sums.map(({ key, cents }) => formatMoney(cents, key)).join(' y ') || formatMoney(0)

/** The last sentence of each reminder, because the customer may pay before the draft is sent. */
const ALREADY_PAID_NOTE = 'Si ya pagaron, desestimen este aviso.'

/** Returns the text of a reminder. The longer the oldest invoice is overdue, the firmer the tone. */
function writeReminderText(invoices: Invoice[], sumOwedCents: CentsOf, today: string) {
  const oldest = invoices.reduce((first, next) => (next.due < first.due ? next : first))
  const days = daysBetween(oldest.due, today)
  const owed = `**${formatSums(sumByCurrency(invoices, sumOwedCents))}**`
  const debt =
    invoices.length > 1
      ? `Tenemos ${invoices.length} facturas pendientes por ${owed}; la más antigua venció`
      : `Tenemos pendiente la factura ${formatVoucherNumber(oldest)}, por ${owed}, que venció`
  if (days > 60)
    return `Buen día. ${debt} hace ${days} días. Necesitamos acordar un plan de pago esta semana. ¿Cuándo podemos llamarlos? ${ALREADY_PAID_NOTE}`
  if (days > 30)
    return `Buen día. ${debt} el ${formatDate(oldest.due)}. ¿Nos confirman una fecha de pago? ${ALREADY_PAID_NOTE}`
  return `Hola, ¿cómo están? ${debt} hace ${pluralize(days, 'día')}. ${ALREADY_PAID_NOTE} ¡Gracias!`
}

function* draftReminders(context: ScriptContext): Steps {
  const { overdue, debtors, sumOwedCents } = findDebts(context)
  const named = findCustomerInMessage(context)
  const letters = named
    ? groupAndSortBySum(
        overdue.filter(({ customer }) => customer === named),
        ({ customer }) => customer,
        sumOwedCents,
      )
    : debtors.slice(0, LARGEST)
  yield toolCall('consultar_facturacion', { estado: 'vencidas' }, resultWithSource('Facturación', overdue))
  if (!letters.length) return yield say('No hay facturas vencidas para reclamar.')
  yield toolCall('consultar_objeto', { objeto: 'Contactos de clientes' }, { cantidad: letters.length })
  const { user } = context.session
  const [drafted, toCopy]: [string[], string[]] = [[], []]
  for (const { key, members } of letters) {
    const text = writeReminderText(members, sumOwedCents, context.today)
    if (key.email && hasPermission(user.access, 'enviar_correos')) {
      const body = `${text.replaceAll('**', '')}\n\n${signatureOf(user)}`
      const url = yield* createMailDraft(context, { to: [key.email], subject: 'Saldo pendiente', body }, members)
      const owed = formatSums(sumByCurrency(members, sumOwedCents))
      drafted.push(`- [${key.name}](${url}), por **${owed}** en ${pluralize(members.length, 'factura')}`)
    } else toCopy.push(`**${key.name}** · ${key.email || 'sin correo cargado'}\n\n> ${text}`)
  }
  yield say(
    drafted.length > 0 &&
      `Dejé ${pluralize(drafted.length, 'borrador', 'borradores')} en [Correo](/correo), con las facturas adjuntas:`,
    drafted.join('\n'),
    toCopy.length > 0 && 'Para copiar y mandar por otro medio:',
    ...toCopy,
    '**No envié nada.**',
  )
}

function* answerCustomerAccount(context: ScriptContext): Steps {
  const customer = findCustomerInMessage(context)
  if (!customer) return yield say('No lo encuentro entre tus [clientes](/facturacion?tab=customers).')
  const { sales, isUnpaid, sumOwedCents } = recordsForQuestion(context)
  const own = sales.filter((invoice) => invoice.customer === customer)
  const open = own.filter(isUnpaid)
  const overdue = open.filter(({ due }) => due < context.today)
  const period = periodInMessage(context)
  const sold = own.filter(({ date }) => isDayWithin(period, date))
  const amount = (records: Invoice[], centsOf: CentsOf) => formatSums(sumByCurrency(records, centsOf))
  const credits = sumByCurrency(own, (records) =>
    sumOf(records, (invoice) => sumSettledCents(invoice.payments, context.today) - billedCents(invoice)),
  ).filter(({ cents }) => cents > 0)
  yield toolCall('consultar_facturacion', { cliente: customer.name }, resultWithSource('Facturación', own))
  yield say(
    open.length
      ? `**${customer.name}** debe **${amount(open, sumOwedCents)}** en ${pluralize(open.length, 'factura')}; ${overdue.length ? `ya vencieron ${amount(overdue, sumOwedCents)}` : 'no tiene nada vencido'}.`
      : `**${customer.name}** no debe nada.`,
    credits.length > 0 && `Tiene **${formatSums(credits)}** a favor.`,
    formatMarkdownTable(
      ['Factura', 'Fecha', 'Vencimiento', 'Saldo'],
      open.map((invoice) => [
        formatVoucherNumber(invoice),
        formatDate(invoice.date),
        formatDate(invoice.due),
        amount([invoice], sumOwedCents),
      ]),
      3,
    ),
    `${capitalize(period.label)} ${sold.length ? `le facturaste ${amount(sold, totalOf)}` : 'no le facturaste nada'}. Paga a ${customer.termDays} días.`,
    overdue.length > 0 && '¿Preparo un recordatorio?',
  )
  if (overdue.length) yield offer(`recordatorio de pago para ${customer.name}`)
}

function* answerCreditNote(context: ScriptContext): Steps {
  const named = findCustomerInMessage(context)
  const invoice = recordsForQuestion(context).sales.findLast(
    ({ customer, associated }) => customer === named && !associated,
  )
  if (!invoice)
    return yield say('¿Para qué cliente es? Pedímela con su nombre, por ejemplo: “Nota de crédito para Textil Once”.')
  const { customer, date, lines, currency, totalCents } = invoice
  yield toolCall('consultar_facturacion', { cliente: customer.name }, resultWithSource('Facturación', [invoice]))
  yield say(
    `La última factura de ${customer.name} es la **${formatVoucherNumber(invoice)}**, del ${formatDate(date)}, por ${formatMoney(totalCents, currency)}. Esto es lo que habría que acreditar por lo que devuelva, con IVA:`,
    formatMarkdownTable(
      ['Producto', 'Cantidad', 'Por unidad', 'Total del renglón'],
      lines.map((line) => {
        const gross = line.netCents + line.vatCents
        return [
          line.description,
          line.quantity,
          formatMoney(gross / line.quantity, currency),
          formatMoney(gross, currency),
        ]
      }),
    ),
    'Es solo el cálculo: **no emití ningún comprobante.**',
  )
}

const ANY_CUSTOMER = foldForSearch(CUSTOMER_NAMES.join('|'))
/** Matches questions about a customer's account. A message that contains only the name counts too. */
const OF_ACCOUNT = String.raw`\b(cuenta|saldo|deuda|debe|adeuda|pag(a|o|aron)\b|compr|vend|factur(as?|e|amos|aste|ado)\b|como (esta|viene|anda)\b)`
const invoicing = { reads: 'invoices', needs: 'ver_facturacion' } as const

export default [
  {
    ...invoicing,
    priority: 1,
    when: /vencid|moros|deud|\b(nos|me) deben?\b|por cobrar|falta\w* cobrar|cobranza|impag|saldos? de (los )?clientes|overdue/,
    example: '¿Quiénes nos deben facturas vencidas?',
    steps: answerOverdueInvoices,
  },
  {
    ...invoicing,
    priority: 3,
    when: new RegExp(String.raw`^(?=.*${OF_ACCOUNT}).*(${ANY_CUSTOMER})|^\W*(${ANY_CUSTOMER})\W*$`),
    example: '¿Cómo está la cuenta de Textil Once?',
    steps: answerCustomerAccount,
  },
  {
    ...invoicing,
    priority: 4,
    when: /recordatorios? de pago|los recordatorios|reclam[ae]|reclamo\b/,
    example: 'Prepará los recordatorios de pago.',
    steps: draftReminders,
  },
  {
    ...invoicing,
    priority: 4,
    when: /notas? de credito/,
    example: 'Textil Once devuelve parte del último pedido. ¿De cuánto sería la nota de crédito?',
    steps: answerCreditNote,
  },
] satisfies Script[]
