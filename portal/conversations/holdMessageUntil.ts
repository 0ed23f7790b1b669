import { createStore } from '#base/store.ts'
import { NEW_CHAT } from '#core/drafts.ts'
import { returnToComposer, withdrawFromComposer } from './composerBus.ts'
import { removalSignal } from './conversationStore.ts'

/** Show the message only after this time, so that nothing flashes up on a fast connection. */
const SHOWN_AFTER_MS = 600

/** Messages whose conversation is still being created. They are shown in the composer with this `draftId`. */
export const heldMessages = createStore<ReadonlyArray<{ draftId: string; text: string }>>([])

/**
 * Holds a first message until its conversation has been created. If the page closes, or the user or company changes
 * before that, the text is saved in the draft. The promise then never settles, so that the message is not sent.
 */
export async function holdMessageUntil<Result>(
  ready: Promise<Result>,
  text: string,
  draftId = NEW_CHAT,
): Promise<Result> {
  const lifetime = removalSignal(draftId)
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
    returnToComposer(draftId, { text, reason: '' })
  }
  addEventListener('pagehide', returnToDraft, listening)
  lifetime.addEventListener('abort', returnToDraft, listening)
  try {
    return await ready
  } finally {
    if (lifetime.aborted) await new Promise(() => {})
    // The browser has restored the page, so the message is sent after all. Remove it from the field.
    if (listening.signal.aborted) withdrawFromComposer(draftId, text)
    stopHolding()
  }
}
