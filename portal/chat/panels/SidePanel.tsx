/*
 * Picks the one panel that stands beside the chat and wraps it in an error boundary. Each hook
 * runs on every render, whatever is open; `selectPanel` then tests their values in a fixed order
 * and returns the first match. The studio is imported directly, while the other panels are loaded
 * lazily, so the boundary also carries a progress bar as its loading view.
 */
import {
  useArtifactPanel,
  useFilesPanelOpen,
  useTaskWorkspace,
  useWorkspacePanelOpen,
} from '#conversations/chatPanels.ts'
import { useConversationStatus } from '#conversations/conversationStore.ts'
import { useStudio } from '#conversations/studio.ts'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'
import { TopProgressBar } from '#kit/loading/TopProgressBar.tsx'
import { SectionStudioPanel } from '../studio/Studio.tsx'
import { countFiles, useConversationFiles } from './useConversationFiles.ts'

const ArtifactPanel = lazyComponent(() => import('./ArtifactPanel.tsx'), 'ArtifactPanel')
const WorkspacePanel = lazyComponent(() => import('./WorkspacePanel.tsx'), 'WorkspacePanel')
const ConversationFilesPanel = lazyComponent(() => import('./ConversationFilesPanel.tsx'), 'ConversationFilesPanel')
const TaskWorkspace = lazyComponent(() => import('./TaskWorkspace.tsx'), 'TaskWorkspace')

/**
 * Shows at most one panel beside the chat. If several are open, the next one appears when the visible one is closed.
 */
export function SidePanel({ conversationId }: { conversationId?: string }) {
  const { streaming } = useConversationStatus(conversationId ?? '')
  const studioOpen = useStudio(conversationId)?.open
  const artifact = useArtifactPanel(conversationId)
  const workspaceOpen = useWorkspacePanelOpen()
  const filesOpen = useFilesPanelOpen()
  const task = useTaskWorkspace(conversationId)
  const files = useConversationFiles(conversationId, streaming)

  function selectPanel() {
    if (studioOpen && conversationId) {
      // The key remounts the studio when the conversation changes, so its local state is not
      // carried into another conversation.
      return <SectionStudioPanel key={conversationId} conversationId={conversationId} streaming={streaming} />
    }
    if (artifact) return <ArtifactPanel selection={artifact} />
    if (workspaceOpen) return <WorkspacePanel />
    // An open files panel is passed over while its list is not there yet or holds zero files, so
    // that an open task can show instead of an empty panel.
    if (filesOpen && conversationId && files && countFiles(files)) {
      return <ConversationFilesPanel key={conversationId} conversationId={conversationId} data={files} />
    }
    return task && <TaskWorkspace selection={task} />
  }
  const panel = selectPanel()
  // `panel?.type` is the component, so the reset key changes when another panel is selected, but
  // not when the same panel gets new props.
  return (
    <ErrorBoundary
      resetKey={panel?.type}
      loading={<TopProgressBar active className="absolute inset-x-0 top-0 z-menu" />}
    >
      {panel}
    </ErrorBoundary>
  )
}
