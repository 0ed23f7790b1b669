import { useCallback, useEffect, useLayoutEffect, useState } from 'react'
import { useStore } from '#base/store.ts'
import { openingSection } from '#conversations/autoNavigation.ts'
import { conversationStore, getConversation } from '#conversations/conversationStore.ts'
import { loadConversation } from '#conversations/loading.ts'
import {
  currentSectionChat,
  readSectionConversationId,
  SECTION_CHAT_EVENT,
  type SectionChatChange,
} from '#conversations/sectionChats.ts'
import { forgetSectionChat, isConversationGone, showSectionChat } from './screenMessages.ts'

/** Draws again when this one flag changes, not with every piece of an answer. */
export const useConversationFlag = (cid: string | undefined, flag: 'loaded' | 'streaming' | 'stopping') =>
  useStore(conversationStore, () => Boolean(getConversation(cid)[flag]))

/** The conversation that a screen keeps with its assistant. Whoever calls it starts anew for another `storageKey`. */
export function useScreenConversation(storageKey: string) {
  const [{ cid, working }, setHeld] = useState(() => ({
    cid: readSectionConversationId(storageKey),
    working: openingSection.get() === storageKey,
  }))
  useEffect(() => openingSection.set(undefined), [])
  const loaded = useConversationFlag(cid, 'loaded')
  const [failedToLoad, setFailedToLoad] = useState<string>()
  const busy = useConversationFlag(cid, 'streaming')
  if (busy && !working) setHeld({ cid, working: true })

  useEffect(() => {
    function follow(event: Event) {
      const change = (event as CustomEvent<SectionChatChange>).detail
      if (change.sectionId === storageKey) setHeld({ cid: change.cid ?? undefined, working: false })
    }
    addEventListener(SECTION_CHAT_EVENT, follow)
    return () => removeEventListener(SECTION_CHAT_EVENT, follow)
  }, [storageKey])

  // Ahead of the composer's own effects, which send what waits.
  useLayoutEffect(() => showSectionChat(storageKey, cid), [storageKey, cid])

  // Also when the conversation leaves the store. The transcript asks again after an outage, and tells of it.
  useEffect(() => {
    if (!cid || loaded) return
    loadConversation(cid).catch((error) => {
      setFailedToLoad(cid)
      if (isConversationGone(error)) forgetSectionChat(storageKey, cid)
    })
  }, [storageKey, cid, loaded])

  const onSent = useCallback(
    (sentTo: string) => setHeld((held) => (held.cid === sentTo ? { cid: sentTo, working: true } : held)),
    [],
  )

  return {
    /** Shown in the transcript, however old it is. */
    transcriptCid: cid,
    /** The same, once it was written to or seen answering during this visit. */
    workCid: working ? cid : undefined,
    busy,
    /** The next message goes there, and nobody knows yet whether an answer is still being written. */
    reading: !loaded && cid !== failedToLoad && currentSectionChat(cid) !== null,
    onSent,
  }
}

export type ScreenConversation = ReturnType<typeof useScreenConversation>
