import type { ConversationFiles } from '#core/api/fileRecords.ts'
import { ErrorBoundary } from '#kit/ErrorBoundary.tsx'
import { useConversationStatus } from '../runtime/conversationStore.ts'
import {
  type ArtifactRef,
  type TaskWorkspaceSelection,
  useArtifactPanel,
  useFilesPanelOpen,
  useTaskWorkspace,
  useWorkspacePanelOpen,
} from '../runtime/panels.ts'
import { slot } from '../slot.ts'
import { fileCount, useConversationFiles } from './useConversationFiles.ts'

const ArtifactPanel = slot<{ selection: ArtifactRef }>('ArtifactPanel')
const TaskWorkspace = slot<{ selection: TaskWorkspaceSelection }>('TaskWorkspace')
export const WorkspacePanel = slot('WorkspacePanel')
export const FilesPanel = slot<{ conversationId: string; data: ConversationFiles }>('ConversationFilesPanel')

/** At most one panel stands beside the chat. One that is outranked stays switched on, and shows when its turn comes. */
export function SidePanel({ conversationId }: { conversationId?: string }) {
  const { streaming } = useConversationStatus(conversationId ?? '')
  const artifact = useArtifactPanel(conversationId)
  const workspaceOpen = useWorkspacePanelOpen()
  const filesOpen = useFilesPanelOpen()
  const files = useConversationFiles(conversationId, streaming).data
  const task = useTaskWorkspace(conversationId)

  function foremost() {
    if (ArtifactPanel && artifact) return <ArtifactPanel selection={artifact} />
    if (WorkspacePanel && workspaceOpen) return <WorkspacePanel />
    if (FilesPanel && filesOpen && conversationId && files && fileCount(files)) {
      return <FilesPanel key={conversationId} conversationId={conversationId} data={files} />
    }
    return TaskWorkspace && task ? <TaskWorkspace selection={task} /> : null
  }
  const panel = foremost()
  return <ErrorBoundary resetKey={panel?.type}>{panel}</ErrorBoundary>
}
