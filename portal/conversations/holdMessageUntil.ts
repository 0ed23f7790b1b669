import { createStore } from '#base/store.ts'
import { NEW_CHAT } from '#core/drafts.ts'
import { returnMessageToComposer, withdrawFromComposer } from './composerBus.ts'
import { conversationRemovalSignal } from './conversationStore.ts'

/** The delay before the message is shown as waiting, so that nothing flashes up on a fast connection. */
const SHOWN_AFTER_MS = 600

/** Messages whose conversation is still being created. They are shown in the composer with this `draftId`. */
export const heldMessages = createStore<ReadonlyArray<{ draftId: string; text: string }>>([])

/**
 * Holds a first message until its conversation has been created. If the page closes, or the user or company changes
 * before that, saves the text in the draft. The promise then never settles, so that the message is not sent.
 */
export async function holdMessageUntil<Result>(
  ready: Promise<Result>,
  text: string,
  draftId = NEW_CHAT,
): Promise<Result> {
  const lifetime = conversationRemovalSignal(draftId)
  const heldMessage = { draftId, text }
  const showing = setTimeout(() => heldMessages.update((all) => [...all, heldMessage]), SHOWN_AFTER_MS)
  const listening = new AbortController()
  function stopHolding() {
    listening.abort()
    clearTimeout(showing)
    heldMessages.update((all) => all.filter((message) => message !== heldMessage))
  }
  function returnToDraft() {
    stopHolding()
    returnMessageToComposer(draftId, { text, reason: '' })
  }
  addEventListener('pagehide', returnToDraft, listening)
  lifetime.addEventListener('abort', returnToDraft, listening)
  try {
    return await ready
  } finally {
    if (lifetime.aborted) await new Promise(() => {})
    // The user left the page and came back, and the browser restored the page from its cache. Remove the text from the
    // composer, since the message is sent after all.
    if (listening.signal.aborted) withdrawFromComposer(draftId, text)
    stopHolding()
  }
}
