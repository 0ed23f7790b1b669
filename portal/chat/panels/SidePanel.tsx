import { useConversationStatus } from '#conversations/conversationStore.ts'
import { useArtifactPanel, useFilesPanelOpen, useTaskWorkspace, useWorkspacePanelOpen } from '#conversations/panels.ts'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'
import { fileCount, useConversationFiles } from './useConversationFiles.ts'

const ArtifactPanel = lazyComponent(() => import('./ArtifactPanel.tsx'), 'ArtifactPanel')
const WorkspacePanel = lazyComponent(() => import('./WorkspacePanel.tsx'), 'WorkspacePanel')
const ConversationFilesPanel = lazyComponent(() => import('./ConversationFilesPanel.tsx'), 'ConversationFilesPanel')
const TaskWorkspace = lazyComponent(() => import('./TaskWorkspace.tsx'), 'TaskWorkspace')

/** At most one panel stands beside the chat. One that is outranked stays switched on, and shows when its turn comes. */
export function SidePanel({ conversationId }: { conversationId?: string }) {
  const { streaming } = useConversationStatus(conversationId ?? '')
  const artifact = useArtifactPanel(conversationId)
  const workspaceOpen = useWorkspacePanelOpen()
  const filesOpen = useFilesPanelOpen()
  const task = useTaskWorkspace(conversationId)
  const files = useConversationFiles(conversationId, streaming).data

  function foremost() {
    if (artifact) return <ArtifactPanel selection={artifact} />
    if (workspaceOpen) return <WorkspacePanel />
    if (filesOpen && conversationId && files && fileCount(files)) {
      return <ConversationFilesPanel key={conversationId} conversationId={conversationId} data={files} />
    }
    return task && <TaskWorkspace selection={task} />
  }
  const panel = foremost()
  return <ErrorBoundary resetKey={panel?.type}>{panel}</ErrorBoundary>
}
