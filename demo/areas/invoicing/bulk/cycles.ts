import { errorMessage } from '#core/api/errors.ts'
import type { CycleState } from '#core/api/invoicing/batchRecords.ts'
import type { Company } from '../../../company/company.ts'
import type { Issuer } from '../../../company/trade/records.ts'
import type { Invoice } from '../../../company/trade/transactions.ts'
import { statePerOwner } from '../../../demo.ts'
import { pause, runAfter } from '../../../routes/timers.ts'
import type { InvoicingContext } from '../invoicingContext.ts'
import { issueAndMailInvoice } from '../issueAndMailInvoice.ts'

const CHECK_MS = 2000
const BETWEEN_INVOICES_MS = 150

/** A draft as the cycle reviewed it. Once the stage is `sent`, the invoice's `state` says whether ARCA accepted it. */
export type CycleEntry = Pick<Invoice, 'version' | 'currency' | 'totalCents'> & {
  invoice: Invoice
  stage: 'checking' | 'ready' | 'exception' | 'approved' | 'sent'
  problem?: string
}

export type Cycle = {
  id: string
  name: string
  issuer: Issuer
  /** The issuer's mode when the drafts were checked, as the confirmation shows it. */
  mode: Issuer['mode']
  from: string
  to: string
  dualControl: boolean
  preparedBy: string
  state: CycleState
  version: number
  entries: CycleEntry[]
  error?: string
}

/** The billing cycles, newest first. */
export const cyclesOf = statePerOwner((_: Company): Cycle[] => [])

export const setCycleState = (cycle: Cycle, state: CycleState, error?: string) =>
  Object.assign(cycle, { state, error, version: cycle.version + 1 })

function findProblem({ incomplete, customer, currency, rate }: Invoice) {
  if (incomplete) return 'Falta el precio o el IVA de un concepto.'
  if (!customer.active) return 'El cliente está desactivado.'
  return currency === 'USD' && !rate ? 'Falta la cotización del dólar.' : undefined
}

/** Finds the bank accounts and the web sites where an invoice asks the customer to pay. */
const paymentTargetsOf = ({ details }: Invoice) =>
  JSON.stringify(details).match(/\b(\d[ -]?){22}\b|\balias\W+[^\s"]+|https?:\/\/[^/\s"]+/gi) ?? []

/** Collects the drafts at once, and finishes checking them a moment later. */
export function prepareCycle({ trade, demo }: Company, cycle: Cycle) {
  const { issuer, from, to } = cycle
  cycle.mode = issuer.mode
  cycle.entries = trade.invoices
    .filter(
      (invoice) => invoice.issuer === issuer && invoice.state === 'draft' && from <= invoice.date && invoice.date <= to,
    )
    .map((invoice) => {
      const { version, currency, totalCents } = invoice
      return { invoice, version, currency, totalCents, stage: 'checking' }
    })
  const { version } = setCycleState(cycle, 'preparing')
  runAfter(demo, CHECK_MS, () => {
    if (cycle.version !== version) return
    const known = new Set(trade.invoices.filter(({ state }) => state === 'issued').flatMap(paymentTargetsOf))
    for (const entry of cycle.entries) {
      entry.problem = findProblem(entry.invoice)
      // Nobody reads all texts of each draft, and the assistant may have written a stranger's account into one.
      if (paymentTargetsOf(entry.invoice).some((target) => !known.has(target)))
        entry.problem ??= 'Pide el pago a una cuenta nueva. Si es tuya, emití uno de estos y tocá «Revisar cambios».'
      entry.stage = entry.problem ? 'exception' : 'ready'
    }
    if (cycle.entries.length) setCycleState(cycle, 'ready')
    else
      setCycleState(
        cycle,
        'blocked',
        'La empresa no tiene borradores en esas fechas. Cuando los cargues, tocá «Revisar cambios».',
      )
  })
}

/** Issues an invoice if it has not changed since its review. If ARCA gives no clear response, asks once more. */
function issueEntry(context: InvoicingContext, { mode }: Cycle, entry: CycleEntry) {
  const { invoice } = entry
  const changed = invoice.version !== entry.version || invoice.issuer.mode !== mode
  try {
    if (invoice.state === 'cancelled') entry.problem = 'Se descartó: no se factura.'
    else if (invoice.state !== 'draft') entry.problem = 'Ya se emitió fuera de este ciclo: no se factura otra vez.'
    else entry.problem = changed ? 'El comprobante cambió después de la revisión.' : findProblem(invoice)
    if (!entry.problem)
      void issueAndMailInvoice(context, invoice).then(({ state }) =>
        state === 'review' ? issueAndMailInvoice(context, invoice) : invoice,
      )
  } catch (error) {
    entry.problem = errorMessage(error)
  }
  entry.stage = entry.problem ? 'exception' : 'sent'
}

export async function issueInvoicesOfCycle(context: InvoicingContext, cycle: Cycle) {
  const approved = cycle.entries.filter(({ stage }) => stage === 'ready')
  for (const entry of approved) entry.stage = 'approved'
  setCycleState(cycle, 'approved')
  for (const entry of approved) {
    await pause(context.company.demo, BETWEEN_INVOICES_MS)
    issueEntry(context, cycle, entry)
  }
  setCycleState(cycle, 'released')
}
