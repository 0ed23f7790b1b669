import { useState } from 'react'
import { useStore } from '#base/store.ts'
import { useMediaQuery } from '#base/useMediaQuery.ts'
import { usePersistentFlag } from '#base/usePersistentFlag.ts'
import { panelCountBesideChat } from '#conversations/chatPanels.ts'

const ROOM_FOR_ALL = '(min-width: 1280px)'

/**
 * Returns whether the list of conversations is hidden. In a narrow window, an open side panel hides the list. The user
 * can show it again, which does not change the stored choice.
 */
export function useChatsHidden(): [hidden: boolean, toggle: () => void] {
  const stored = usePersistentFlag('brivok.sidebar.chats.collapsed', false)
  const panelOpen = useStore(panelCountBesideChat) > 0
  const crowded = !useMediaQuery(ROOM_FOR_ALL) && panelOpen
  const [openedAnyway, setOpenedAnyway] = useState(false)
  if (openedAnyway && !crowded) setOpenedAnyway(false)
  return crowded ? [!openedAnyway, () => setOpenedAnyway(!openedAnyway)] : stored
}
