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
import { detachDeletedConversation, isAnswering, isConversationGone, setShownConversation } from './screenMessages.ts'

/** Re-renders only when this flag changes, not with every piece of an answer. */
export const useConversationFlag = (cid: string | undefined, flag: 'loaded' | 'streaming' | 'stopping') =>
  useStore(conversationStore, () => Boolean(getConversation(cid)[flag]))

/** The screens that the user has left during an answer. On return it is shown: it may ask to approve a payment. */
const leftDuringAnswer = new Set<string>()

/** The conversation between a screen and its assistant. The component must remount for another `storageKey`. */
export function useScreenConversation(storageKey: string) {
  const [{ cid, working }, setChat] = useState(() => ({
    cid: readSectionConversationId(storageKey),
    working: openingSection.get() === storageKey || leftDuringAnswer.has(storageKey),
  }))
  useEffect(() => openingSection.set(undefined), [])
  useEffect(() => {
    leftDuringAnswer.delete(storageKey)
    return () => {
      if (isAnswering(storageKey)) leftDuringAnswer.add(storageKey)
    }
  }, [storageKey])
  const loaded = useConversationFlag(cid, 'loaded')
  const [failedToLoad, setFailedToLoad] = useState<string>()
  const busy = useConversationFlag(cid, 'streaming')
  if (busy && !working) setChat({ cid, working: true })

  useEffect(() => {
    function follow(event: Event) {
      const change = (event as CustomEvent<SectionChatChange>).detail
      if (change.sectionId === storageKey) setChat({ cid: change.cid ?? undefined, working: false })
    }
    addEventListener(SECTION_CHAT_EVENT, follow)
    return () => removeEventListener(SECTION_CHAT_EVENT, follow)
  }, [storageKey])

  // Must run before the composer's own effects, which send waiting messages.
  useLayoutEffect(() => setShownConversation(storageKey, cid), [storageKey, cid])

  // Load the conversation now, and again whenever the store has dropped it. If that fails, the transcript shows the
  // error and a retry button.
  useEffect(() => {
    if (!cid || loaded) return
    loadConversation(cid).catch((error) => {
      setFailedToLoad(cid)
      if (isConversationGone(error)) detachDeletedConversation(storageKey, cid)
    })
  }, [storageKey, cid, loaded])

  const onSent = useCallback(
    (sentTo: string) => setChat((chat) => (chat.cid === sentTo ? { cid: sentTo, working: true } : chat)),
    [],
  )

  return {
    /** The conversation that the transcript shows, however old it is. */
    transcriptCid: cid,
    /**
     * `transcriptCid`, but undefined until the user has written to that conversation or has seen it answering during
     * this visit.
     */
    workCid: working ? cid : undefined,
    busy,
    /**
     * Whether the conversation that gets the next message is still loading. Until then it is unknown whether an answer
     * is being written.
     */
    loadingChat: !loaded && cid !== failedToLoad && currentSectionChat(cid) !== null,
    onSent,
  }
}

export type ScreenConversation = ReturnType<typeof useScreenConversation>
