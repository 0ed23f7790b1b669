// Views that are loaded on demand, so that the first page load is faster.
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'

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

export const MailDraftCard = lazyComponent(() => import('../approvals/MailDraftCard.tsx'), 'MailDraftCard')

export const FileArtifactCard = lazyComponent(() => import('../artifacts/FileArtifactCard.tsx'), 'FileArtifactCard')
export const AiImageCard = lazyComponent(() => import('../artifacts/AiImageCard.tsx'), 'AiImageCard')

export const InvoiceDesignApproval = lazyComponent(
  () => import('../approvals/InvoiceDesignApproval.tsx'),
  'InvoiceDesignApproval',
)

export const DocumentsReadCard = lazyComponent(() => import('../documents/DocumentsReadCard.tsx'), 'DocumentsReadCard')
export const DocumentsSentCard = lazyComponent(() => import('../documents/DocumentsSentCard.tsx'), 'DocumentsSentCard')

export const WidgetCard = lazyComponent(() => import('#widgets/WidgetCard.tsx'), 'WidgetCard')

export const CanvasCard = lazyComponent(() => import('./CanvasCard.tsx'), 'CanvasCard')
