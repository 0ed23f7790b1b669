// The views that live in files of their own, with what each is given and what stands in where the file is absent.
import type { NavigateFunction } from 'react-router'
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'
import type { Language } from '#locale/language.ts'
import { SummaryCard } from '../cards/SummaryCard.tsx'
import { optionalView } from '../optionalView.ts'
import type { Result } from './toolResult.ts'

export const RemindersView = lazyComponent(() => import('../lists/RemindersView.tsx'), 'RemindersView')
export const CollectionsAuditView = lazyComponent(
  () => import('../lists/CollectionsAuditView.tsx'),
  'CollectionsAuditView',
)
export const DocumentListView = lazyComponent(() => import('../lists/DocumentListView.tsx'), 'DocumentListView')
export const InvoiceListView = lazyComponent(() => import('../lists/InvoiceListView.tsx'), 'InvoiceListView')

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

export const DocumentsReadCard = lazyComponent(() => import('../documents/DocumentsReadCard.tsx'), 'DocumentsReadCard')
export const DocumentsSentCard = lazyComponent(() => import('../documents/DocumentsSentCard.tsx'), 'DocumentsSentCard')

export const WidgetCard = lazyComponent(() => import('#widgets/WidgetCard.tsx'), 'WidgetCard')

export const CanvasCard = lazyComponent(() => import('./CanvasCard.tsx'), 'CanvasCard')
