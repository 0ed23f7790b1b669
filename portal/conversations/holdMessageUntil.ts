import { createStore } from '#base/store.ts'
import { NEW_CHAT } from '#core/drafts.ts'
import { returnToComposer, withdrawFromComposer } from './composerBus.ts'
import { conversationSignal } from './conversationStore.ts'

/** On a fast line nothing is to appear and go again. */
const SHOWN_AFTER_MS = 600

/** What is on its way to a conversation that is still being made. The composer of `draftId` shows it. */
export const heldMessages = createStore<ReadonlyArray<{ draftId: string; text: string }>>([])

/**
 * Until there is a conversation for it, a message stands in no transcript. If the page closes meanwhile, or its user or
 * company leaves, the text goes into their draft, and the promise never settles: nobody is left to send it for.
 */
export async function holdMessageUntil<Result>(
  ready: Promise<Result>,
  text: string,
  draftId = NEW_CHAT,
): Promise<Result> {
  const lifetime = conversationSignal(draftId)
  const held = { draftId, text }
  const showing = setTimeout(() => heldMessages.update((all) => [...all, held]), SHOWN_AFTER_MS)
  const listening = new AbortController()
  function stopHolding() {
    listening.abort()
    clearTimeout(showing)
    heldMessages.update((all) => all.filter((one) => one !== held))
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
    // The browser has kept the page, and shown it again: what stands in the field is on its way after all.
    if (listening.signal.aborted) withdrawFromComposer(draftId, text)
    stopHolding()
  }
}
