// Which side panels of the chat are open. If several are, the chat screen decides which one is visible.
import { localStore } from '#base/storage.ts'
import { createStore, useStore } from '#base/store.ts'
import { createPanelWidthStore } from './createPanelWidthStore.ts'

export type ArtifactRef = {
  conversationId: string
  fileId: string
  nombre: string
  formato?: string
  detalle?: string
  descarga?: string
}

export type TaskWorkspaceSelection = { conversationId: string; taskId: string; objective?: string; origin?: string }

/** Matches windows with room for a panel beside the chat. In narrower ones, a panel covers the chat. */
export const PANEL_BESIDE_CHAT = '(min-width: 1024px)'

/**
 * The number of open panels beside the chat. While a panel is open in a narrow window, the sidebar hides its list of
 * conversations.
 */
export const panelCountBesideChat = createStore(0)

export const ARTIFACT_WIDTHS = { min: 340, max: 820, initial: 480 }

/** Returns a selector for the content of a panel. The selector returns null in all other conversations. */
const onlyInConversation =
  (id: string | undefined) =>
  <Shown extends { conversationId: string }>(shown: Shown | null) =>
    id && shown?.conversationId === id ? shown : null

const artifact = createStore<ArtifactRef | null>(null)

export const openArtifactPanel = (ref: ArtifactRef) => artifact.set(ref)
export const closeArtifactPanel = () => artifact.set(null)
export const useArtifactPanel = (conversationId?: string): ArtifactRef | null =>
  useStore(artifact, onlyInConversation(conversationId))
export const { useWidth: useArtifactPanelWidth, setWidth: setArtifactPanelWidth } = createPanelWidthStore(
  'brivok.artifactpanel.width',
  ARTIFACT_WIDTHS,
)

function createPanelOpenStore(key: string) {
  const flag = createStore(localStore.get(key) === '1')
  return {
    useOpen: () => useStore(flag),
    setOpen(open: boolean) {
      localStore.set(key, open ? '1' : '0')
      flag.set(open)
    },
  }
}

export const { useOpen: useFilesPanelOpen, setOpen: setFilesPanelOpen } = createPanelOpenStore('brivok.filespanel')
export const { useOpen: useWorkspacePanelOpen, setOpen: setWorkspacePanelOpen } =
  createPanelOpenStore('brivok.workspacepanel')

const task = createStore<TaskWorkspaceSelection | null>(null)
let taskOpener: HTMLElement | null = null

export const useTaskWorkspace = (conversationId?: string): TaskWorkspaceSelection | null =>
  useStore(task, onlyInConversation(conversationId))

export function openTaskWorkspace(selection: TaskWorkspaceSelection) {
  taskOpener = document.activeElement instanceof HTMLElement ? document.activeElement : null
  setFilesPanelOpen(false)
  task.set(selection)
}

/** Closes the task's panel without moving the focus, because another panel replaces it. */
export function clearTaskWorkspace() {
  taskOpener = null
  task.set(null)
}

export function closeTaskWorkspace() {
  const opener = taskOpener
  clearTaskWorkspace()
  requestAnimationFrame(() => {
    if (opener?.isConnected) opener.focus({ preventScroll: true })
  })
}

export function closeSidePanels() {
  closeArtifactPanel()
  setFilesPanelOpen(false)
  setWorkspacePanelOpen(false)
  clearTaskWorkspace()
}
