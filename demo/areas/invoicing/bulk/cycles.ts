import { errorMessage } from '#core/api/errors.ts'
import type { CycleState } from '#core/api/invoicing/batchRecords.ts'
import type { Company } from '../../../company/company.ts'
import type { Issuer } from '../../../company/trade/records.ts'
import type { Invoice } from '../../../company/trade/transactions.ts'
import { stateOf } from '../../../demo.ts'
import { pause, runAfter } from '../../../routes/timers.ts'
import { emitInvoice } from '../emission.ts'
import type { Office } from '../office.ts'

const CHECK_MS = 2000
const BETWEEN_INVOICES_MS = 150

/** A draft as the cycle reviewed it. Once the stage is `sent`, the invoice's own state says the rest. */
export type Entry = Pick<Invoice, 'version' | 'currency' | 'totalCents'> & {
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
  entries: Entry[]
  error?: string
}

/** Newest first. */
export const cyclesOf = stateOf((_: Company): Cycle[] => [])

export const moveOn = (cycle: Cycle, state: CycleState, error?: string) =>
  Object.assign(cycle, { state, error, version: cycle.version + 1 })

function problemOf({ incomplete, customer, currency, rate }: Invoice) {
  if (incomplete) return 'Falta el precio o el IVA de un concepto.'
  if (!customer.active) return 'El cliente está desactivado.'
  return currency === 'USD' && !rate ? 'Falta la cotización del dólar.' : undefined
}

/** Collects the drafts at once, and finishes checking them a moment later. */
export function prepareCycle({ trade, demo }: Company, cycle: Cycle) {
  const { issuer, from, to } = cycle
  cycle.mode = issuer.mode
  cycle.entries = trade.invoices
    .filter((one) => one.issuer === issuer && one.state === 'draft' && from <= one.date && one.date <= to)
    .map((invoice) => {
      const { version, currency, totalCents } = invoice
      return { invoice, version, currency, totalCents, stage: 'checking' }
    })
  const { version } = moveOn(cycle, 'preparing')
  runAfter(demo, CHECK_MS, () => {
    if (cycle.version !== version) return
    for (const entry of cycle.entries) {
      entry.problem = problemOf(entry.invoice)
      entry.stage = entry.problem ? 'exception' : 'ready'
    }
    if (cycle.entries.length) moveOn(cycle, 'ready')
    else
      moveOn(cycle, 'blocked', 'La empresa no tiene borradores en esas fechas. Cuando los cargues, revisá los cambios.')
  })
}

/** Issues an invoice if it has not changed since it was authorised. If ARCA leaves it in review, asks again. */
function send(office: Office, { mode }: Cycle, entry: Entry) {
  const { invoice } = entry
  const changed = invoice.version !== entry.version || invoice.issuer.mode !== mode
  try {
    if (invoice.state === 'cancelled') entry.problem = 'Se descartó: no se factura.'
    else if (invoice.state !== 'draft') entry.problem = 'Ya se emitió fuera de este ciclo: no se factura otra vez.'
    else entry.problem = changed ? 'El comprobante cambió después de la revisión.' : problemOf(invoice)
    if (!entry.problem)
      void emitInvoice(office, invoice).then(({ state }) =>
        state === 'review' ? emitInvoice(office, invoice) : invoice,
      )
  } catch (error) {
    entry.problem = errorMessage(error)
  }
  entry.stage = entry.problem ? 'exception' : 'sent'
}

export async function emitCycle(office: Office, cycle: Cycle) {
  const approved = cycle.entries.filter(({ stage }) => stage === 'ready')
  for (const entry of approved) entry.stage = 'approved'
  moveOn(cycle, 'approved')
  for (const entry of approved) {
    await pause(office.company.demo, BETWEEN_INVOICES_MS)
    send(office, cycle, entry)
  }
  moveOn(cycle, 'released')
}
