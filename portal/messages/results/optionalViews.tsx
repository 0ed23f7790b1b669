// The views that live in files of their own, with what each is given and what stands in where the file is absent.
import type { NavigateFunction } from 'react-router'
import { asList, asRecord } from '#base/values.ts'
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'
import type { Language } from '#locale/language.ts'
import { chatTexts } from '#locale/texts/chat.ts'
import { messageTexts } from '#locale/texts/messages.ts'
import { type TextKey, useTexts } from '#locale/translate.ts'
import { SummaryCard } from '../cards/SummaryCard.tsx'
import { optionalView } from '../optionalView.ts'
import type { Result } from './toolResult.ts'

function listView(name: string, title: TextKey<typeof messageTexts>, field?: string) {
  return optionalView<{ data: unknown; l: Language }>(name, function ListSummary({ data }) {
    const t = useTexts(messageTexts)
    const n = asList(field ? asRecord(data)[field] : data).length
    return <SummaryCard title={t(title)} summary={t('msg.listed', { n })} />
  })
}

export const RemindersView = listView('RemindersView', 'msg.reminders', 'pendientes')
export const CollectionsAuditView = listView('CollectionsAuditView', 'msg.findings', 'hallazgos')
export const DocumentListView = listView('DocumentListView', 'msg.documents')
export const InvoiceListView = listView('InvoiceListView', 'msg.invoices', 'items')

export const InboxHookCard = lazyComponent(() => import('../credentials/InboxHookCard.tsx'), 'InboxHookCard')
export const WorkerRequestCard = lazyComponent(
  () => import('../credentials/WorkerRequestCard.tsx'),
  'WorkerRequestCard',
)

type MailDraftProps = { r: Result; l: Language; navigate: NavigateFunction }
export const MailDraftCard = optionalView<MailDraftProps>('MailDraftCard', ({ r }) => (
  <SummaryCard title={r.subject} summary={r.body} />
))

export const FileArtifactCard = lazyComponent(() => import('../artifacts/FileArtifactCard.tsx'), 'FileArtifactCard')
export const AiImageCard = lazyComponent(() => import('../artifacts/AiImageCard.tsx'), 'AiImageCard')

type ApprovalProps = { id: string; revision: number; l: Language }
export const InvoiceDesignApproval = optionalView<ApprovalProps>('InvoiceDesignApproval', () => null)

export const DocumentsReadCard = optionalView<{ r: Result }>('DocumentsReadCard', function ReadSummary({ r }) {
  const t = useTexts(chatTexts)
  const { length } = asList(r.documentos)
  return <SummaryCard title={`${length} ${t(length === 1 ? 'chat.doc_leido' : 'chat.docs_leidos')}`} />
})

export const DocumentsSentCard = optionalView<{ r: Result }>('DocumentsSentCard', function SentSummary({ r }) {
  const t = useTexts(messageTexts)
  return <SummaryCard title={r.destino} summary={t('msg.listed', { n: asList(r.detalle).length })} />
})

export const WidgetCard = lazyComponent(() => import('#widgets/WidgetCard.tsx'), 'WidgetCard')

export const CanvasCard = optionalView<{ id: string; cid: string; titulo?: string }>('CanvasCard', ({ titulo }) => (
  <SummaryCard title={titulo || 'Canvas'} />
))
