import {
  setFilesPanelOpen,
  setWorkspacePanelOpen,
  useFilesPanelOpen,
  useWorkspacePanelOpen,
} from '#conversations/chatPanels.ts'
import { useConversationStatus } from '#conversations/conversationStore.ts'
import { makeRoomForPanel } from '#conversations/studio.ts'
import { IconButton } from '#core/ui/Button.tsx'
import { FolderIcon, PaperClipIcon } from '#locale/brivokUiIcons.ts'
import { chatScreenTexts } from '#locale/texts/chatScreen.ts'
import { useTexts } from '#locale/translate.ts'
import { countFiles, useConversationFiles } from '../panels/useConversationFiles.ts'

export function PanelToggles({ conversationId }: { conversationId?: string }) {
  const t = useTexts(chatScreenTexts)
  const { streaming } = useConversationStatus(conversationId ?? '')
  const count = countFiles(useConversationFiles(conversationId, streaming))
  const filesOpen = useFilesPanelOpen()
  const workspaceOpen = useWorkspacePanelOpen()

  const toggleProps = (label: string, open: boolean, setOpen: (open: boolean) => void) => ({
    label,
    title: label,
    'aria-pressed': open,
    onClick() {
      makeRoomForPanel(conversationId)
      setOpen(!open)
    },
  })

  return (
    <>
      {count > 0 && (
        <IconButton
          {...toggleProps(t('files.open'), filesOpen, setFilesPanelOpen)}
          // Do not put the count in brackets. The visible text must be part of the label, and accessibility checks
          // ignore text in brackets.
          label={`${t('files.open')}: ${count}`}
          className="inline-flex w-auto gap-1 px-1.75"
        >
          <PaperClipIcon />
          <span className="figures font-semibold text-caption">{count}</span>
        </IconButton>
      )}
      <IconButton {...toggleProps(t('workspace.open'), workspaceOpen, setWorkspacePanelOpen)}>
        <FolderIcon />
      </IconButton>
    </>
  )
}
