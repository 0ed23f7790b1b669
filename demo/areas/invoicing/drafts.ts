import { asList, asRecord, asText } from '#base/values.ts'
import type { InvoiceDraft, InvoiceItem, InvoiceTax } from '#core/api/invoicing/invoiceRecords.ts'
import { formatDate } from '#locale/formatDates.ts'
import { dollarRateOn, nearestWorkingDay } from '../../company/calendar.ts'
import { saveInvoice } from '../../company/trade/actions/invoices.ts'
import { requireValidDay } from '../../company/trade/actions/validation.ts'
import type { Invoice } from '../../company/trade/transactions.ts'
import { FINAL_CONSUMER } from '../../company/trade/vouchers.ts'
import { rejectRequest } from '../../demo.ts'
import { findById, requireInteger } from '../../routes/requestValues.ts'
import { computeLinesAndTotals } from './computeLinesAndTotals.ts'
import type { InvoicingContext } from './invoicingContext.ts'
import { invoiceView } from './views.ts'

export const WHOLE_BP = 10_000

/** The fields of the invoice editor that the company's invoice record does not have. */
const DETAILS = [
  'concept',
  'serviceFrom',
  'serviceTo',
  'paymentDue',
  'secondPaymentDue',
  'secondDueTotalCents',
  'paymentCoupon',
  'paysSameCurrency',
  'fceAnnulment',
  'notes',
] as const

export function exchangeRateOn(day: string) {
  requireValidDay(day)
  const marketDay = nearestWorkingDay(day, -1)
  return { id: `cot-${marketDay}`, rate: dollarRateOn(day), quotationDate: formatDate(marketDay) }
}

function parseExchangeRate({ currency, date = '', exchangeRate, exchangeRateId }: InvoiceDraft) {
  if (currency !== 'USD' || !(exchangeRate || exchangeRateId)) return { rate: null, source: null }
  if (!exchangeRateId) {
    const rate = Number(exchangeRate)
    return rate > 0 ? { rate, source: null } : rejectRequest(400, 'La cotización tiene que ser mayor que cero.')
  }
  const source = exchangeRateOn(date)
  return source.id === exchangeRateId
    ? { rate: source.rate, source }
    : rejectRequest(409, 'Esa cotización es de otra fecha.')
}

function findDraftCustomer({ trade }: InvoicingContext, { customerId, customer }: InvoiceDraft) {
  if (customerId) return findById(trade.customers, customerId, 'ese cliente')
  return customer?.documentType === FINAL_CONSUMER.documentType
    ? FINAL_CONSUMER
    : rejectRequest(400, 'Elegí un cliente o Consumidor Final.')
}

/** Saves what the editor sent, as a new draft or as the next version of `stored`. */
export function saveInvoiceDraft(context: InvoicingContext, sent: InvoiceDraft, stored?: Invoice): Invoice {
  const issuer = context.issuer(sent.issuerId)
  const { type = 0, currency = 'ARS', pointOfSale = issuer.pointOfSale } = sent
  requireInteger(pointOfSale, 1, 99_999, 'El punto de venta va de 1 a 99999.')
  if (Number(sent.concept) > 1 && String(sent.serviceFrom) > String(sent.serviceTo)) {
    rejectRequest(400, 'El período del servicio termina antes de empezar.')
  }
  const items = asList(sent.items).map(asRecord) as InvoiceItem[]
  if (items.some(({ description }) => !asText(description).trim()))
    rejectRequest(400, 'Escribí la descripción de cada concepto.')
  const priced = computeLinesAndTotals(context.trade, type, items, asList(sent.taxes).map(asRecord) as InvoiceTax[])
  const { rate, source: exchangeRateSource } = parseExchangeRate(sent)
  const given = Object.fromEntries(DETAILS.map((name) => [name, sent[name]]))
  const fields = {
    issuer,
    customer: findDraftCustomer(context, sent),
    currency,
    type,
    pointOfSale,
    rate,
    ...priced,
    date: asText(sent.date),
    due: sent.paymentDue || undefined,
    associated: stored?.associated,
    details: { ...stored?.details, ...given, ...priced.details, exchangeRateSource },
  }
  return saveInvoice(context.company, fields, stored)
}

/** Returns the draft of a credit or debit note for a share of every line and tax, in basis points (`bp`). */
export function createNoteDraft(
  { company, trade, scope }: InvoicingContext,
  invoice: Invoice,
  kind: 'credit' | 'debit',
  reason = '',
  bp = WHOLE_BP,
) {
  const share = (cents: number | null) => cents && Math.round((cents * bp) / WHOLE_BP)
  const { items, taxes, concept, serviceFrom, serviceTo } = invoiceView(invoice)
  const { issuer, customer, currency, pointOfSale, store, rate } = invoice
  const type = invoice.type + (kind === 'credit' ? 2 : 1)
  const priced = computeLinesAndTotals(
    trade,
    type,
    items.map((item) => ({ ...item, unitPriceCents: share(item.unitPriceCents) })),
    taxes.map((tax) => ({ ...tax, baseCents: share(tax.baseCents), amountCents: share(tax.amountCents) })),
  )
  return saveInvoice(company, {
    issuer,
    customer,
    currency,
    pointOfSale,
    store,
    rate,
    type,
    date: scope.today,
    due: scope.today,
    ...priced,
    associated: invoice,
    details: { ...priced.details, concept, serviceFrom, serviceTo, notes: reason },
  })
}
