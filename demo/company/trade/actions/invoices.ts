import { rejectRequest } from '../../../demo.ts'
import { pause } from '../../../routes/timers.ts'
import type { Company } from '../../company.ts'
import { sumOf } from '../../sums.ts'
import { createBlankInvoice, nextId } from '../newRecords.ts'
import type { Customer, Issuer } from '../records.ts'
import type { Invoice } from '../transactions.ts'
import { ARCA_OBJECTIONS, amountSignOf, createSampleCae, numberSeriesOf, voucherType } from '../vouchers.ts'
import { requireValidAmounts, requireValidCurrency, requireValidDay } from './validation.ts'

const QUEUE_MS = 1200
const ARCA_MS = 2300

type OptionalField =
  'type' | 'pointOfSale' | 'store' | 'due' | 'rate' | 'incomplete' | 'associated' | 'origin' | 'details'

/**
 * The fields of a draft. If they are omitted, the voucher type, due date and exchange rate come from the customer and
 * the date.
 */
export type InvoiceFields = Pick<
  Invoice,
  'issuer' | 'customer' | 'currency' | 'date' | 'lines' | 'netCents' | 'vatCents' | 'totalCents'
> &
  Partial<Pick<Invoice, OptionalField>>

/** Adds an entry to the invoice's history. */
export function logInvoiceAction({ demo }: Company, invoice: Invoice, action: string) {
  invoice.history.push({ action, at: demo.timestamp() })
}

/**
 * Copies customer and issuer into their authorized invoices, before one of their records is edited. An authorized
 * invoice keeps the old data.
 */
export function copyPartyIntoIssuedInvoices({ trade }: Company, party: Customer | Issuer) {
  for (const invoice of trade.invoices)
    if (invoice.cae && (invoice.customer === party || invoice.issuer === party))
      invoice.asIssued ??= { customer: { ...invoice.customer }, issuer: { ...invoice.issuer } }
}

function updateInvoice(company: Company, invoice: Invoice, change: Partial<Invoice>, action?: string) {
  Object.assign(invoice, change, { version: invoice.version + 1 })
  if (action) logInvoiceAction(company, invoice, action)
  return invoice
}

function requireEditable({ state }: Invoice) {
  if (state === 'cancelled') rejectRequest(409, 'Ese borrador se descartó.')
  if (state !== 'draft' && state !== 'rejected')
    rejectRequest(409, 'Ese comprobante ya se envió a ARCA y no se puede cambiar.')
}

function requireValidNote({ type, associated, issuer, customer, currency }: Invoice) {
  const { kind } = voucherType(type) ?? rejectRequest(400, 'Elegí el tipo de comprobante.')
  if (kind === 'invoice' && associated)
    rejectRequest(400, 'Solo una nota de crédito o de débito se asocia a una factura.')
  if (!associated) return
  if (associated.state !== 'issued' || associated.associated)
    rejectRequest(409, 'Una nota se asocia a una factura emitida.')
  if (associated.issuer !== issuer || associated.customer !== customer || associated.currency !== currency) {
    rejectRequest(400, 'La nota tiene que tener el emisor, el cliente y la moneda de su factura.')
  }
}

/** Saves a new draft, or the next version of `stored`. */
export function saveInvoice(company: Company, fields: InvoiceFields, stored?: Invoice): Invoice {
  const { invoices } = company.trade
  if (stored) requireEditable(stored)
  requireValidDay(fields.date)
  requireValidCurrency(fields.currency)
  requireValidAmounts(fields.netCents, fields.vatCents, fields.totalCents)
  const given = Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== undefined))
  const draft: Invoice = { ...createBlankInvoice(fields), ...given, id: stored?.id ?? nextId('fac', invoices) }
  requireValidDay(draft.due)
  if (draft.due < draft.date) rejectRequest(400, 'El vencimiento no puede ser anterior a la fecha del comprobante.')
  requireValidNote(draft)

  if (stored?.associated) stored.associated.notes = stored.associated.notes.filter((note) => note !== stored)
  draft.associated?.notes.push(stored ?? draft)
  if (stored) {
    const kept = {
      history: stored.history,
      origin: draft.origin ?? stored.origin,
      store: fields.store === undefined ? stored.store : draft.store,
    }
    return updateInvoice(company, stored, { ...draft, ...kept }, 'editar_borrador')
  }
  invoices.push(draft)
  logInvoiceAction(company, draft, 'crear_borrador')
  return draft
}

export function discardInvoice(company: Company, invoice: Invoice): Invoice {
  requireEditable(invoice)
  invoice.onDiscarded?.()
  return updateInvoice(company, invoice, { state: 'cancelled', error: null }, 'descartar_borrador')
}

/**
 * Rejects a credit note that exceeds the remaining amount of its invoice. Notes that are still on their way to ARCA
 * reduce this amount too, so that two notes cannot credit the whole invoice twice.
 */
function requireCreditAvailable({ associated, totalCents }: Invoice) {
  if (!associated)
    rejectRequest(400, 'Esta nota no corrige ninguna factura. Abrí la factura y elegí «Nota de crédito».')
  const sent = associated.notes.filter(({ state }) => !['draft', 'rejected', 'cancelled'].includes(state))
  const left = associated.totalCents + sumOf(sent, (note) => amountSignOf(note) * note.totalCents)
  if (totalCents > left) rejectRequest(409, 'La nota de crédito supera lo que queda por acreditar de su factura.')
}

function authorizeInvoice(company: Company, invoice: Invoice) {
  const series = numberSeriesOf(invoice)
  const last = company.trade.invoices.reduce(
    (most, other) => (numberSeriesOf(other) === series ? Math.max(most, other.number ?? 0) : most),
    0,
  )
  const numbered = { ...invoice, number: last + 1 }
  updateInvoice(
    company,
    invoice,
    { state: 'issued', error: null, number: numbered.number, cae: createSampleCae(numbered) },
    'autorizar_comprobante',
  )
  invoice.onIssued?.()
  return invoice
}

async function sendInvoiceToArca(company: Company, invoice: Invoice, objection?: keyof typeof ARCA_OBJECTIONS) {
  await pause(company.demo, QUEUE_MS)
  updateInvoice(company, invoice, { state: 'processing' })
  await pause(company.demo, ARCA_MS)
  if (!objection) return authorizeInvoice(company, invoice)
  const action = objection === 'review' ? 'comprobar_emision' : 'rechazar_emision'
  return updateInvoice(company, invoice, { state: objection, error: ARCA_OBJECTIONS[objection] }, action)
}

/**
 * Sends an invoice to ARCA. Throws at once if the invoice cannot be issued, and otherwise sets it to `queued` at once.
 * Resolves when its state is `issued`, `rejected` or `review`. An invoice in `review` becomes `issued` when sent again.
 */
export function issueInvoice(company: Company, invoice: Invoice): Promise<Invoice> {
  if (invoice.state === 'review')
    return sendInvoiceToArca(
      company,
      updateInvoice(company, invoice, { state: 'queued', error: null }, 'revisar_emision'),
    )
  requireEditable(invoice)
  if (invoice.incomplete || !invoice.lines.length)
    rejectRequest(400, 'Completá los ítems del comprobante antes de emitirlo.')
  if (invoice.currency === 'USD' && !invoice.rate) rejectRequest(400, 'Falta la cotización del dólar.')
  const { mode, taxCondition } = invoice.issuer
  // A draft keeps its letter when the issuer's tax condition changes, but ARCA would reject it.
  if (!invoice.associated && (taxCondition === 'registered') === (voucherType(invoice.type)?.letter === 'C'))
    rejectRequest(409, 'Esa letra ya no corresponde a la condición frente al IVA de tu empresa: corregí el borrador.')
  if (invoice.associated && invoice.associated.mode !== mode) {
    rejectRequest(409, 'Una nota y su factura tienen que ser las dos reales o las dos de prueba.')
  }
  if (amountSignOf(invoice) < 0) requireCreditAvailable(invoice)
  updateInvoice(company, invoice, { state: 'queued', error: null, mode }, 'confirmar_emision')
  return sendInvoiceToArca(company, invoice, invoice.customer.arcaResult)
}
