import type { ApiEvent } from '#core/api/invoicing/connectionRecords.ts'
import { MINUTE_MS } from '#locale/calendar.ts'
import type { Company } from '../../../company/company.ts'
import type { Customer, Issuer } from '../../../company/trade/records.ts'
import { cyclicItem } from '../../../company/trade/seed/seed.ts'
import type { Invoice, InvoiceState } from '../../../company/trade/transactions.ts'
import { statePerOwner } from '../../../demo.ts'
import type { SoldLine } from './saleDraft.ts'

const STATES: InvoiceState[] = ['draft', 'queued', 'processing', 'review', 'rejected', 'issued', 'cancelled']

export type ReceivedSale = { reference: string; receivedAt: string } & (
  | { state: 'queued' }
  | { state: 'review'; error: string; customer: Customer; lines: SoldLine[] }
  | { state: 'done'; invoice: Invoice }
)

export type ConnectedSystem = {
  id: string
  name: string
  issuer: Issuer
  voucherType: number
  active: boolean
  autoEmit: boolean
  /** Newest first. */
  documents: ReceivedSale[]
}

function sampleConnectedSystem({ trade, demo }: Company): ConnectedSystem {
  const issuer = cyclicItem(trade.issuers, 0)
  const invoices = STATES.flatMap(
    (state) =>
      trade.invoices.findLast(
        (invoice) => invoice.state === state && invoice.issuer === issuer && !invoice.associated,
      ) ?? [],
  )
  const arrival = (index: number, minutesAgo = 3 + index * 4) => ({
    reference: `WEB-${10_480 - index}`,
    receivedAt: demo.timestamp(-minutesAgo * MINUTE_MS),
  })
  const product = cyclicItem(trade.products, 4)
  const documents: ReceivedSale[] = [
    { ...arrival(0), state: 'queued' },
    {
      ...arrival(1),
      state: 'review',
      error: 'El padrón de ARCA no respondió y no pudimos comprobar el CUIT del cliente.',
      customer: trade.customers.find(({ vatCondition }) => vatCondition === 1) ?? cyclicItem(trade.customers, 0),
      lines: [{ name: product.name, quantity: 3, priceCents: product.priceCents ?? 0, product }],
    },
    ...invoices.map((invoice, index) => ({ ...arrival(index + 2), state: 'done' as const, invoice })),
  ]
  return { id: 'sistema-1', name: 'Tienda mayorista', issuer, voucherType: 1, active: true, autoEmit: false, documents }
}

export const connectedSystemsOf = statePerOwner((company: Company) =>
  company.organization.sample ? [sampleConnectedSystem(company)] : [],
)

export function receivedSaleView(document: ReceivedSale): ApiEvent {
  const { reference, receivedAt, state } = document
  if (state !== 'done') return { reference, receivedAt, state, error: state === 'review' ? document.error : undefined }
  const { id: invoiceId, state: invoiceState, error } = document.invoice
  return { reference, receivedAt, state, invoiceId, invoiceState, error: error ?? undefined }
}
