import { useState } from 'react'
import { Card } from '#core/ui/Card.tsx'
import { ARCA_ROW, ownRow, SETUP, totalsOf, UNISSUED } from '../samples.fixture.ts'
import { InvoiceCards } from './InvoiceCards.tsx'
import { InvoiceTable } from './InvoiceTable.tsx'
import { toInvoiceListRow } from './listRows.ts'

const scheduled = (autoEmit: boolean) => ({ scheduled: { nextDate: '2026-07-01', autoEmit } })
const MAILED = { autoSendMail: true, mailRecipient: 'pagos@mirador.example' }

const ROWS = [
  ownRow('Hotel Mirador del Lago', {}, MAILED),
  ownRow('Cooperativa de Provisión de Obras y Servicios Públicos de General Belgrano Limitada', { currency: 'USD' }),
  ownRow('Textil Once', UNISSUED, { ...scheduled(true), ...MAILED }),
  ownRow('Gráfica Rivadavia', UNISSUED, scheduled(false)),
  ownRow('Clínica del Parque', { ...UNISSUED, totals: totalsOf(null) }),
  ownRow('Corralón Belgrano', { ...UNISSUED, state: 'rejected', issuerSnapshot: { mode: 'homologation' } }),
  ARCA_ROW,
].map((row) => toInvoiceListRow(row, SETUP))

function useRows() {
  const [ticked, onSelection] = useState<readonly string[]>([])
  return { rows: ROWS, selection: new Set(ticked), onSelection, onOpen() {} }
}

export const Table = () => (
  <Card>
    <InvoiceTable {...useRows()} canExport onDuplicate={() => {}} />
  </Card>
)

export const Cards = () => (
  <Card className="@container">
    <InvoiceCards {...useRows()} />
  </Card>
)
