import { NEW_CHAT } from '#core/drafts.ts'
import { returnToComposer } from './composerBus.ts'
import { lifeOf } from './conversationStore.ts'

/**
 * Until there is a conversation for it, a message stands nowhere. If the page closes meanwhile, or its user or company
 * leaves, the text goes into their draft, and the promise never settles: nobody is left to send it for.
 */
export async function holdUntil<Result>(ready: Promise<Result>, text: string, draftId = NEW_CHAT): Promise<Result> {
  const life = lifeOf(draftId)
  const listening = new AbortController()
  const keep = () => returnToComposer(draftId, { text, reason: '' })
  addEventListener('pagehide', keep, listening)
  life.addEventListener('abort', keep, listening)
  try {
    return await ready
  } finally {
    listening.abort()
    if (life.aborted) await new Promise(() => {})
  }
}
