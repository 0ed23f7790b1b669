/*
 * Shows the table and the cards with the same sample rows, so that both layouts can be compared.
 * The samples pass through `toInvoiceListRow` like real rows do. Ticking works, while opening and
 * duplicating do nothing.
 */
import { useState } from 'react'
import { Card } from '#core/ui/Card.tsx'
import { ARCA_ROW, SETUP, sampleInvoiceRow, sampleInvoiceTotals, UNISSUED } from '../samples.fixture.ts'
import { InvoiceCards } from './InvoiceCards.tsx'
import { InvoiceTable } from './InvoiceTable.tsx'
import { toInvoiceListRow } from './listRows.ts'

const sampleScheduledAutomation = (autoEmit: boolean) => ({ scheduled: { nextDate: '2026-07-01', autoEmit } })
const MAILED = { autoSendMail: true, mailRecipient: 'pagos@mirador.example' }

/**
 * Each sample adds a case for the layouts, such as a very long name, another currency, scheduled
 * invoices with and without `autoEmit`, a rejected test invoice and a voucher from ARCA.
 */
const ROWS = [
  sampleInvoiceRow('Hotel Mirador del Lago', {}, MAILED),
  sampleInvoiceRow('Cooperativa de Provisión de Obras y Servicios Públicos de General Belgrano Limitada', {
    currency: 'USD',
  }),
  sampleInvoiceRow('Textil Once', UNISSUED, { ...sampleScheduledAutomation(true), ...MAILED }),
  sampleInvoiceRow('Gráfica Rivadavia', UNISSUED, sampleScheduledAutomation(false)),
  sampleInvoiceRow('Clínica del Parque', { ...UNISSUED, totals: sampleInvoiceTotals(null) }),
  sampleInvoiceRow('Corralón Belgrano', { ...UNISSUED, state: 'rejected', issuerSnapshot: { mode: 'homologation' } }),
  ARCA_ROW,
].map((row) => toInvoiceListRow(row, SETUP))

/**
 * Each caller gets its own state, so ticking a row in the table does not tick it in the cards.
 */
function useSampleRows() {
  const [ticked, onSelection] = useState<readonly string[]>([])
  return { rows: ROWS, selection: new Set(ticked), onSelection, onOpen() {} }
}

export const Table = () => (
  <Card>
    <InvoiceTable {...useSampleRows()} canExport onDuplicate={() => {}} />
  </Card>
)

/**
 * The cards choose their number of columns by the width of a container, with two columns from
 * 481px.
 */
export const Cards = () => (
  <Card className="@container">
    <InvoiceCards {...useSampleRows()} />
  </Card>
)
