/*
 * Defines the document inbox of an organization and fills it with sample data taken from the bills
 * and orders of its company. Bills and received orders are turned into one document form, and the
 * supplier documents get different sending results. Documents, destinations and automations are
 * kept together because sendings and automations refer to the destination objects themselves.
 * `problemsOf` holds the checks that a document must pass before it is sent.
 */
import type { DocumentDestination } from '#core/api/documentRecords.ts'
import { addDays } from '#locale/calendar.ts'
import { formatCents } from '#locale/formatNumbers.ts'
import type { Organization } from '../../accounts.ts'
import { companyOf } from '../../company/company.ts'
import { sumOf } from '../../company/sums.ts'
import type { Bill, Order } from '../../company/trade/transactions.ts'
import { type Demo, statePerOwner } from '../../demo.ts'
import { sampleDestinations } from './destinations.ts'

/**
 * `DocumentKind` is derived from these keys, so a new kind starts here.
 */
export const DOCUMENT_KIND_LABELS = {
  proveedores: 'Facturas de proveedores',
  servicios: 'Facturas de servicios',
  gastos: 'Alquileres y fletes',
}
export type DocumentKind = keyof typeof DOCUMENT_KIND_LABELS

export type ReceivedDocument = Pick<Bill, 'id' | 'company' | 'date' | 'number' | 'totalCents'> & {
  kind: DocumentKind
  store?: Bill['store']
  issuer: { name: string; taxId: string }
  due: string | null
  lines: Array<{ description: string; cents: number }>
  /**
   * Holds the destination object and not a copy, so a past sending shows the new name after a
   * rename.
   */
  sendings: Array<{ destination: DocumentDestination; state: 'enviado' | 'duplicado' | 'error'; reason?: string }>
}

/**
 * `destination` is null when none was chosen or when the chosen one was deleted.
 */
export type Automation = { kind: DocumentKind; destination: DocumentDestination | null; active: boolean }
export type Inbox = { documents: ReceivedDocument[]; destinations: DocumentDestination[]; automations: Automation[] }

const DAYS_OF_BILLS = 21
const MAX_ORDERS = 8

/**
 * Returns the texts to show, or an empty list if the document can be sent. Lines of 10000 and 5000
 * cents with a total of 16000 give the message about the sum.
 */
export function problemsOf({ totalCents, lines, due }: ReceivedDocument) {
  const sum = sumOf(lines, ({ cents }) => cents)
  return [
    totalCents === null
      ? 'No se pudo leer el total.'
      : sum !== totalCents && `Las líneas suman ${formatCents(sum)} y el total es ${formatCents(totalCents)}.`,
    !due && 'Falta el vencimiento.',
  ].filter((problem) => problem !== false)
}

const documentFromBill = ({
  id,
  company,
  store,
  date,
  provider,
  number,
  due,
  lines,
  totalCents,
  ...bill
}: Bill): ReceivedDocument => ({
  id,
  company,
  store,
  date,
  number,
  due,
  lines,
  totalCents,
  issuer: provider,
  sendings: [],
  kind: bill.class === 'servicio_publico' ? 'servicios' : 'gastos',
})

/**
 * An order without a receipt date or an invoice number gives no document. The result is a list so
 * that `flatMap` can drop such orders.
 */
function documentsFromOrder({
  id,
  company,
  supplier,
  receivedOn,
  invoiceNumber,
  due,
  lines,
  totalCents,
}: Order): ReceivedDocument[] {
  if (!receivedOn || !invoiceNumber) return []
  // This new array belongs to the document. `seedInbox` removes a line from one of them, and the
  // order must keep its own.
  const read = lines.map(({ description, totalCents: cents }) => ({ description, cents }))
  const record = { id, company, due, totalCents, date: receivedOn, number: invoiceNumber }
  return [{ ...record, kind: 'proveedores', issuer: supplier, lines: read, sendings: [] }]
}

const byDate = (a: ReceivedDocument, b: ReceivedDocument) => a.date.localeCompare(b.date)

/**
 * An organization without sample data starts with an empty inbox.
 */
function seedInbox(organization: Organization, demo: Demo): Inbox {
  if (!organization.sample) return { documents: [], destinations: [], automations: [] }
  const { bills, orders } = companyOf(organization, demo).trade
  const { real, simulated } = sampleDestinations()
  // A document contains no currency, so an amount in dollars would be shown as pesos.
  const inPesos = ({ currency }: Bill | Order) => currency === 'ARS'
  // The first day is excluded: on 22 June the limit is 1 June, so bills from 2 June on are taken.
  const expenses = bills.filter((bill) => inPesos(bill) && bill.date > addDays(demo.today(), -DAYS_OF_BILLS))
  // Sorting comes before the cut, so that the newest orders are the ones kept.
  const goods = orders.filter(inPesos).flatMap(documentsFromOrder).sort(byDate).slice(-MAX_ORDERS)

  // Goes through a reversed copy, so index 0 is the newest document and `goods` keeps its order.
  // The second newest gets an error, the third loses a line and the fourth is a duplicate; the
  // others were sent.
  for (const [index, { sendings, lines, issuer }] of goods.toReversed().entries()) {
    const reason = `${real.nombre} no tiene dado de alta el CUIT ${issuer.taxId}.`
    if (index === 1) sendings.push({ destination: real, state: 'error', reason })
    // The reader missed a line, so this document was not sent.
    else if (index === 2) lines.pop()
    else sendings.push({ destination: real, state: index === 3 ? 'duplicado' : 'enviado' })
  }
  // The same `real` object is used in the sendings, the list and the automation, as deleting a
  // destination finds its automations by identity.
  return {
    documents: [...expenses.map(documentFromBill), ...goods].sort(byDate),
    destinations: [real, simulated],
    automations: [
      { kind: 'proveedores', destination: real, active: true },
      { kind: 'servicios', destination: simulated, active: true },
      { kind: 'gastos', destination: null, active: false },
    ],
  }
}

/** The documents are in the order in which they were read, oldest first. */
export const inboxOf = statePerOwner(seedInbox)
