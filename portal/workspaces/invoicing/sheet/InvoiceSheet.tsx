import { useState } from 'react'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import { Card } from '#core/ui/Card.tsx'
import { Warning } from '#kit/actions/Warning.tsx'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { KeepMounted } from '#kit/page/KeepMounted.tsx'
import { ViewTabs } from '#kit/page/ViewTabs.tsx'
import { PdfPreview } from '#kit/pdf/PdfPreview.tsx'
import { isIncompleteDraft } from '../invoice/states.ts'
import { InvoiceMailDetail } from '../mail/InvoiceMailDetail.tsx'
import { DesignSelect } from '../parts/DesignSelect.tsx'
import { ActivityPanel } from './ActivityPanel.tsx'
import { InvoiceDetail } from './InvoiceDetail.tsx'
import { InvoiceSheetHeader, type InvoiceSheetProps } from './InvoiceSheetHeader.tsx'
import { draftItemIssues, summarizeInvoice } from './invoiceSummary.ts'
import { PaymentsPanel } from './PaymentsPanel.tsx'

const VIEWS = [
  { value: 'sheet', label: 'Detalle' },
  { value: 'pdf', label: 'Vista previa PDF' },
]
const PANELS = [
  { value: 'payments', label: 'Cobros' },
  { value: 'mail', label: 'Correo' },
  { value: 'activity', label: 'Actividad' },
]

export function InvoiceSheet(props: InvoiceSheetProps) {
  const { invoice, setup } = props
  const summary = summarizeInvoice(invoice, setup)
  const [view, setView] = useState('sheet')
  const [design, setDesign] = useState('')
  const [panel, setPanel] = useState(summary.isCollectable ? 'payments' : 'mail')

  const issues = draftItemIssues(invoice.items, summary.voucher.letter)
  const designs = setup.designs.filter(
    ({ issuerId, layout, approved }) => (!issuerId || issuerId === invoice.issuerId) && (!layout || approved),
  )

  return (
    <>
      <InvoiceSheetHeader {...props} summary={summary} design={design} />
      {invoice.error && <Warning role="alert">{invoice.error}</Warning>}
      {isIncompleteDraft(invoice) && (
        <Warning role="status" points={issues.length ? issues : ['Falta completar los conceptos del comprobante.']}>
          Este borrador necesita completar sus datos antes de emitir.
        </Warning>
      )}
      <div className="grid @4xl:grid-cols-[minmax(0,1fr)_23rem] grid-cols-1 items-start gap-3.5 print:block">
        <Card className="@container grid grid-cols-1 gap-4 px-4.5 pt-3.5 pb-4.5">
          <div className="flex flex-wrap items-center justify-between gap-2 print:hidden">
            <ViewTabs
              label="Vista del comprobante"
              overflow="scroll"
              items={setup.canExport ? VIEWS : VIEWS.slice(0, 1)}
              value={view}
              onChange={setView}
            />
            {setup.canExport && invoice.state !== 'issued' && (
              <div className="flex items-center gap-2 text-compact">
                <span className="text-muted">Diseño:</span>
                <DesignSelect
                  designs={designs}
                  value={design}
                  onChange={({ target }) => setDesign(target.value)}
                  className="field h-8 w-52 rounded-compact text-compact"
                />
              </div>
            )}
          </div>
          {view === 'pdf' && setup.canExport ? (
            // The key reloads the PDF. Its URL stays the same when the draft becomes an invoice, but its content does
            // not.
            <PdfPreview
              key={`${invoice.version} ${invoice.state}`}
              title="Vista previa del comprobante"
              src={invoicingApi.pdf(invoice.id, design)}
              className="printed-alone"
            />
          ) : (
            <InvoiceDetail invoice={invoice} summary={summary} />
          )}
        </Card>
        <Card className="grid grid-cols-1 gap-4 px-4.5 pt-3.5 pb-4.5 print:hidden">
          <ViewTabs
            label="Seguimiento del comprobante"
            overflow="scroll"
            items={summary.isCollectable ? PANELS : PANELS.slice(1)}
            value={panel}
            onChange={setPanel}
          />
          <KeepMounted visible={panel === 'payments'}>
            <ErrorBoundary>
              <PaymentsPanel {...props} />
            </ErrorBoundary>
          </KeepMounted>
          <KeepMounted visible={panel === 'mail'}>
            <ErrorBoundary>
              <InvoiceMailDetail invoice={invoice} setup={setup} design={design} embedded />
            </ErrorBoundary>
          </KeepMounted>
          {panel === 'activity' && (
            <ErrorBoundary>
              <ActivityPanel key={invoice.state} id={invoice.id} />
            </ErrorBoundary>
          )}
        </Card>
      </div>
    </>
  )
}
