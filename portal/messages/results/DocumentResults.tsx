import { useState } from 'react'
import { asList, asRecord, asText } from '#base/values.ts'
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'
import { useLanguage } from '#locale/language.ts'
import { messageTexts } from '#locale/texts/messages.ts'
import { useTexts } from '#locale/translate.ts'
import { SummaryCard } from '../cards/SummaryCard.tsx'
import { ToolResultBoundary } from '../ToolResultBoundary.tsx'
import { FileArtifactCard, InvoiceDesignApproval } from './lazyViews.tsx'
import { idAsText, type ToolResult } from './toolResult.ts'

const PdfPreview = lazyComponent(() => import('#kit/pdf/PdfPreview.tsx'), 'PdfPreview')

/** Asks the user to approve an invoice design. The `key` resets the approval for a new revision. */
function DesignApprovalGate({ approval, withPreview }: { approval: unknown; withPreview?: boolean }) {
  const language = useLanguage()
  const { id, revision } = asRecord(approval)
  if (typeof id !== 'string' || typeof revision !== 'number') return null
  return (
    <ToolResultBoundary key={`${id}:${revision}`}>
      <InvoiceDesignApproval id={id} revision={revision} l={language} withPreview={withPreview} />
    </ToolResultBoundary>
  )
}

export function PdfResult({ r, cid, invoiceDesign = false }: { r: ToolResult; cid: string; invoiceDesign?: boolean }) {
  const t = useTexts(messageTexts)
  const title = asText(r.nombre) || asText(r.name) || t(invoiceDesign ? 'msg.invoice_preview' : 'msg.preview')
  const lacksAccount = invoiceDesign && asList(r.faltantes).includes('Cuenta de cobro')
  const deliveredId = idAsText(r.id)
  const [shownId, setShownId] = useState(deliveredId)
  return (
    <div className="flex flex-col gap-2">
      <FileArtifactCard r={r} conversationId={cid} compact onChoose={setShownId}>
        {(url) => (
          <ToolResultBoundary loading={t('msg.preview_loading')}>
            <PdfPreview
              src={url}
              title={title}
              item={invoiceDesign ? 'factura' : 'archivo'}
              fullHeight={Boolean(r.aprobacionDiseno)}
            />
          </ToolResultBoundary>
        )}
      </FileArtifactCard>
      {/* The button accepts the delivered version. Hide it while the user looks at another one. */}
      {shownId === deliveredId && <DesignApprovalGate approval={r.aprobacionDiseno} />}
      {lacksAccount && <p className="text-compact text-warn">{t('msg.account_missing')}</p>}
    </div>
  )
}

export function DesignApprovalResult({ r }: { r: ToolResult }) {
  const t = useTexts(messageTexts)
  return (
    <div className="flex flex-col gap-2 empty:hidden">
      <SummaryCard title={r.diseno} summary={!r.aprobacionDiseno && t('msg.design_in_use')} />
      <DesignApprovalGate approval={r.aprobacionDiseno} withPreview />
    </div>
  )
}
