import { useState } from 'react'
import { useStore } from '#base/store.ts'
import { useMediaQuery } from '#base/useMediaQuery.ts'
import { panelsBesideChat } from '#conversations/panels.ts'
import { usePersistentFlag } from './usePersistentFlag.ts'

const ROOM_FOR_ALL = '(min-width: 1280px)'

/** In a tight window the list gives way to a side panel. It can still be opened then, and the stored choice stays. */
export function useChatsHidden(): [hidden: boolean, toggle: () => void] {
  const stored = usePersistentFlag('brivok.sidebar.chats.collapsed', false)
  const panelOpen = useStore(panelsBesideChat) > 0
  const crowded = !useMediaQuery(ROOM_FOR_ALL) && panelOpen
  const [openedAnyway, setOpenedAnyway] = useState(false)
  if (openedAnyway && !crowded) setOpenedAnyway(false)
  return crowded ? [!openedAnyway, () => setOpenedAnyway(!openedAnyway)] : stored
}
