import type { Invoice, InvoiceItem } from '#core/api/invoicing/invoiceRecords.ts'
import type { ArcaBillingRow, InvoicingOverview, OwnBillingRow } from '#core/api/invoicing/listRecords.ts'
import type { InvoicingSetup } from '#core/api/invoicing/setupRecords.ts'
import { FINAL_CONSUMER } from './invoice/customers.ts'

export const SETUP: InvoicingSetup = {
  issuers: [
    {
      id: 'real',
      name: 'Cruz del Sur',
      cuit: '30700000001',
      taxCondition: 'registered',
      pointOfSale: 3,
      mode: 'production',
    },
    { id: 'test', name: 'Pruebas', cuit: '30700000001', taxCondition: 'monotax', pointOfSale: 9, mode: 'homologation' },
  ],
  types: [
    { code: 1, name: 'Factura A', letter: 'A', kind: 'invoice' },
    { code: 6, name: 'Factura B', letter: 'B', kind: 'invoice' },
    { code: 11, name: 'Factura C', letter: 'C', kind: 'invoice' },
  ],
  vat: [{ id: 5, bp: 2100, name: '21 %' }],
  products: [],
  designs: [],
  customers: [],
  canEdit: true,
  canEmit: true,
  canSend: true,
  canExport: true,
  canSchedule: true,
  canConnect: true,
  canReadDocuments: true,
  canApproveDesign: true,
  isGlobalAdmin: false,
}

export const OVERVIEW: InvoicingOverview = {
  balances: [
    { currency: 'ARS', billedCents: 6_241_893_025, collectedCents: 4_377_663_025, pendingCents: 1_864_230_000 },
    { currency: 'USD', billedCents: 0, collectedCents: 0, pendingCents: 0 },
  ],
  states: [
    { state: 'draft', count: 4 },
    { state: 'review', count: 1 },
  ],
  monotributo: {
    fromDate: '2025-07-01',
    toDate: '2026-06-15',
    vouchers12Months: 214,
    last12MonthsCents: 3_120_000_000,
    currentMonthCents: 148_050_000,
  },
}

export const sampleInvoiceTotals = (totalCents: number | null): Invoice['totals'] => ({
  netCents: totalCents,
  vatCents: 0,
  totalCents,
  exemptCents: 0,
  untaxedCents: 0,
  taxCents: 0,
  lines: [],
})

/** An issued invoice. Its id is also the name of its customer. */
export const sampleInvoiceRow = (
  id: string,
  fields?: Partial<Invoice>,
  automation?: OwnBillingRow['automation'],
): OwnBillingRow => ({
  source: 'brivok',
  automation,
  invoice: {
    id,
    version: 1,
    state: 'issued',
    type: 1,
    issuerId: 'real',
    issuerSnapshot: { mode: 'production' },
    customer: { ...FINAL_CONSUMER, name: id },
    pointOfSale: 3,
    number: 127,
    date: '2026-06-15',
    items: [],
    taxes: [],
    totals: sampleInvoiceTotals(123_456),
    authorization: '76250000000001',
    ...fields,
  },
})

export const ARCA_ROW: ArcaBillingRow = {
  source: 'arca',
  reference: 'sur-99-00001-00000801',
  date: '2026-06-14',
  type: 99,
  number: '00001-00000801',
  customer: null,
  document: '30-71000000-2',
  currency: 'USD',
  totalCents: null,
  authorization: null,
}

export const UNISSUED = { state: 'draft', number: null, authorization: null } as const

export const ITEM: InvoiceItem = {
  description: 'Resma',
  quantity: '2',
  unitPriceCents: 10_000,
  taxType: 'taxed',
  vatBp: 2100,
}
