import { useCallback, useEffect, useLayoutEffect, useState } from 'react'
import { useStore } from '#base/store.ts'
import { openingSectionId } from '#conversations/autoNavigation.ts'
import { conversationStore, getConversation } from '#conversations/conversationStore.ts'
import { loadConversation } from '#conversations/loading.ts'
import {
  currentSectionChat,
  readSectionConversationId,
  SECTION_CHAT_EVENT,
  type SectionChatChange,
} from '#conversations/sectionChats.ts'
import {
  detachDeletedConversation,
  isAssistantAnswering,
  isConversationGoneError,
  setShownConversation,
} from './screenMessages.ts'

/**
 * Returns a flag of a conversation. The component re-renders only when the flag changes, not with every word of an
 * answer.
 */
export const useConversationFlag = (cid: string | undefined, flag: 'loaded' | 'streaming' | 'stopping') =>
  useStore(conversationStore, () => Boolean(getConversation(cid)[flag]))

/**
 * The screens that the user has left while the assistant was answering. When the user returns, the answer is shown,
 * because it may ask to approve a payment.
 */
const leftDuringAnswer = new Set<string>()

/** The conversation between a screen and its assistant. The component must remount when `storageKey` changes. */
export function useScreenConversation(storageKey: string) {
  const [{ cid, working }, setChat] = useState(() => ({
    cid: readSectionConversationId(storageKey),
    working: openingSectionId.get() === storageKey || leftDuringAnswer.has(storageKey),
  }))
  useEffect(() => openingSectionId.set(undefined), [])
  useEffect(() => {
    leftDuringAnswer.delete(storageKey)
    return () => {
      if (isAssistantAnswering(storageKey)) leftDuringAnswer.add(storageKey)
    }
  }, [storageKey])
  const loaded = useConversationFlag(cid, 'loaded')
  const [failedToLoad, setFailedToLoad] = useState<string>()
  const busy = useConversationFlag(cid, 'streaming')
  if (busy && !working) setChat({ cid, working: true })

  useEffect(() => {
    function onChatChange(event: Event) {
      const change = (event as CustomEvent<SectionChatChange>).detail
      if (change.sectionId === storageKey) setChat({ cid: change.cid ?? undefined, working: false })
    }
    addEventListener(SECTION_CHAT_EVENT, onChatChange)
    return () => removeEventListener(SECTION_CHAT_EVENT, onChatChange)
  }, [storageKey])

  // Use a layout effect, because this must run before the composer's own effects, which send waiting messages.
  useLayoutEffect(() => setShownConversation(storageKey, cid), [storageKey, cid])

  // Load the conversation now, and again whenever the store has dropped it. If that fails, the transcript shows the
  // error and a retry button.
  useEffect(() => {
    if (!cid || loaded) return
    loadConversation(cid).catch((error) => {
      setFailedToLoad(cid)
      if (isConversationGoneError(error)) detachDeletedConversation(storageKey, cid)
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
     * `transcriptCid`, but undefined until the assistant answers there during this visit, so that no old answer is
     * shown. An answer that ended while the user was on another screen is shown, too.
     */
    workCid: working ? cid : undefined,
    busy,
    /** Whether the conversation for the next message is still loading. Until it has loaded, `busy` may be wrong. */
    loadingChat: !loaded && cid !== failedToLoad && currentSectionChat(cid) !== null,
    onSent,
  }
}

export type ScreenConversation = ReturnType<typeof useScreenConversation>
