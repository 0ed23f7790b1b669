// A customer's details. The tax data is the company's customer record. The commercial profile and the history are
// stored here.
import { isDeepStrictEqual } from 'node:util'
import { asList, asNumber, asRecord, asText } from '#base/values.ts'
import type { CustomerHistoryEntry, CustomerProfile, CustomerSheet } from '#core/api/invoicing/customerRecords.ts'
import { DOCUMENT_TYPES, VAT_CONDITIONS } from '#workspaces/invoicing/invoice/customers.ts'
import { extractDigits, isTaxId } from '../../company/identifiers.ts'
import { copyPartyIntoIssuedInvoices } from '../../company/trade/actions/invoices.ts'
import type { Customer } from '../../company/trade/records.ts'
import { isBilled } from '../../company/trade/vouchers.ts'
import { rejectRequest, statePerOwner } from '../../demo.ts'
import { findById, parseName } from '../../routes/requestValues.ts'
import type { InvoicingContext } from './invoicingContext.ts'
import { balancesByCurrency } from './receivables.ts'
import { formatTaxId } from './taxpayers.ts'
import { customerView } from './views.ts'

type Sent = Record<string, unknown>
type StoredSheet = { version: number; profile: CustomerProfile; history: CustomerHistoryEntry[] }

const MAX_TERM_DAYS = 3650
const FIELD_NAMES = {
  name: 'Nombre',
  documentType: 'Tipo de documento',
  taxId: 'Documento',
  vatCondition: 'Condición frente al IVA',
  address: 'Domicilio',
  email: 'Correo',
  phone: 'Teléfono',
  active: 'Estado',
  owner: 'Responsable comercial',
  category: 'Categoría',
  notes: 'Notas',
  paymentDays: 'Plazo de pago',
  parentId: 'Empresa relacionada',
  contacts: 'Contactos',
  sites: 'Sedes',
}

export const storedSheetOf = statePerOwner(
  ({ termDays }: Customer): StoredSheet => ({
    version: 1,
    profile: { owner: '', category: '', notes: '', paymentDays: termDays, parentId: null, contacts: [], sites: [] },
    history: [],
  }),
)

export const findCustomer = ({ trade }: InvoicingContext, id: unknown) => findById(trade.customers, id, 'ese cliente')

export function customerSheet(context: InvoicingContext, customer: Customer): CustomerSheet {
  const { version, profile, history } = storedSheetOf(customer, context.scope.demo)
  return {
    customer: customerView(customer),
    profile,
    revision: String(version),
    parentName: profile.parentId && findCustomer(context, profile.parentId).name,
    // A negative balance is the customer's credit. It is shown for each customer, because in a common total it would
    // reduce another customer's debt.
    balances: balancesByCurrency(
      context.invoices().filter((invoice) => invoice.customer === customer && isBilled(invoice)),
    ).map((balance) => ({
      ...balance,
      pendingCents: balance.billedCents - balance.collectedCents,
    })),
    history,
  }
}

const parseTexts = <Name extends string>(sent: unknown, ...names: Name[]) =>
  Object.fromEntries(names.map((name) => [name, asText(asRecord(sent)[name]).trim()])) as Record<Name, string>

function parseIdentityDocument(type: number, digits: string) {
  if (type === 99) return '0'
  if (type === 96)
    return /^\d{7,8}$/.test(digits) ? digits : rejectRequest(400, 'El DNI tiene que tener 7 u 8 números.')
  return isTaxId(digits) ? formatTaxId(digits) : rejectRequest(400, 'El CUIT o CUIL no es válido.')
}

function parseTaxFields({ trade }: InvoicingContext, customer: Customer, sent: Sent) {
  const texts = { name: parseName(sent.name), ...parseTexts(sent, 'address', 'email', 'phone') }
  if (!texts.name) rejectRequest(400, 'Escribí el nombre o la razón social.')
  const type =
    DOCUMENT_TYPES.find(({ id }) => id === sent.documentType) ?? rejectRequest(400, 'Elegí el tipo de documento.')
  const vat =
    VAT_CONDITIONS.find(({ id }) => id === sent.vatCondition) ?? rejectRequest(400, 'Elegí la condición de IVA.')
  const taxId = parseIdentityDocument(type.id, extractDigits(sent.documentNumber))
  const holder = type.id !== 99 && trade.customers.find((other) => other !== customer && other.taxId === taxId)
  if (holder) rejectRequest(409, `${holder.name} ya tiene ese documento.`)
  return { ...texts, documentType: type.id, taxId, vatCondition: vat.id, active: sent.active !== false }
}

function parseProfile(context: InvoicingContext, customer: Customer, sent: Sent): CustomerProfile {
  const paymentDays = asNumber(sent.paymentDays) ?? null
  if (paymentDays && !(Number.isInteger(paymentDays) && paymentDays > 0 && paymentDays <= MAX_TERM_DAYS))
    rejectRequest(400, `El plazo de pago va de 0 a ${MAX_TERM_DAYS} días.`)
  if (sent.parentId === customer.id)
    rejectRequest(400, 'La empresa relacionada no puede ser el mismo cliente. Elegí otra.')
  const parseNonEmptyRows = <Name extends string>(rows: unknown, ...names: Name[]) =>
    asList(rows)
      .map((row) => parseTexts(row, ...names))
      .filter((row) => Object.values(row).some(Boolean))
  return {
    ...parseTexts(sent, 'owner', 'category', 'notes'),
    paymentDays,
    parentId: sent.parentId ? findCustomer(context, sent.parentId).id : null,
    contacts: parseNonEmptyRows(sent.contacts, 'name', 'role', 'email', 'phone'),
    sites: parseNonEmptyRows(sent.sites, 'name', 'address', 'city', 'province', 'postalCode'),
  }
}

/** Saves a customer's page, or adds a new customer. Checks everything before anything changes. */
export function saveCustomerSheet(context: InvoicingContext, customer: Customer, sent: Sent) {
  const { session, scope, trade } = context
  const fiscal = parseTaxFields(context, customer, asRecord(sent.customer))
  const profile = parseProfile(context, customer, asRecord(sent.profile))
  const wrong = [fiscal, ...profile.contacts].find(({ email }) => email && !/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(email))
  if (wrong) rejectRequest(400, `El correo «${wrong.email}» no es válido.`)

  const storedSheet = storedSheetOf(customer, scope.demo)
  const [before, after]: [Sent, Sent] = [
    { ...customer, ...storedSheet.profile },
    { ...fiscal, ...profile },
  ]
  const changed = Object.entries(FIELD_NAMES).filter(([field]) => !isDeepStrictEqual(before[field], after[field]))
  const isNew = !trade.customers.includes(customer)
  if (isNew) trade.customers.push(customer)
  copyPartyIntoIssuedInvoices(context.company, customer)
  Object.assign(customer, fiscal, { termDays: profile.paymentDays ?? 0 })
  storedSheet.profile = profile
  storedSheet.version += 1
  storedSheet.history.unshift({
    action: isNew ? 'Alta del cliente' : 'Ficha actualizada',
    actor: session.user.name,
    at: scope.demo.timestamp(),
    changes: isNew ? [] : changed.map(([, name]) => name),
  })
  return customerSheet(context, customer)
}
