import { useEffect, useEffectEvent, useMemo, useRef } from 'react'
import { useStore } from '#base/store.ts'
import { errorMessage } from '#core/api/errors.ts'
import { returnWithoutFiles } from './composerBus.ts'
import type { SendOutcome } from './messageTypes.ts'
import {
  followQueue,
  getQueue,
  mayGoOn,
  pauseQueue,
  type QueuedMessage,
  queueActions,
  queueStore,
  recoverQueue,
  takeNext,
} from './sendQueue.ts'

/** How long the host has to report that a send has made it busy. */
const GUARD_MS = 4000

// biome-ignore lint/suspicious/noConfusingVoidType: a host may have nothing to tell
type SendQueued = (message: QueuedMessage) => Promise<SendOutcome | void> | void

/**
 * Sends the queue of `key`, oldest first, whenever the conversation is not `busy`. `send` should answer with the
 * outcome of `sendMessage`: a message that is refused, or whose send throws, is put back at the head and pauses it.
 * `draftId` names the composer that shows the queue, where a message without its files is to be completed.
 */
export function useSendQueue(key: string, busy: boolean, send: SendQueued, draftId?: string) {
  const state = useStore(queueStore, () => getQueue(key))
  const guardedUntil = useRef(0)

  const sendLatest = useEffectEvent(send)

  useEffect(() => {
    recoverQueue(key)
    return followQueue(key)
  }, [key])

  useEffect(() => {
    if (busy) guardedUntil.current = 0
    if (busy || !mayGoOn(state) || Date.now() < guardedUntil.current) return
    const next = takeNext(key)
    if (!next) return
    const { text, sociedad, origin, filesLost } = next.message
    if (filesLost) {
      void next.send(() => returnWithoutFiles(draftId, text, { sociedad, ...origin }))
      return pauseQueue(key, { cause: 'unsent' })
    }
    guardedUntil.current = Date.now() + GUARD_MS

    const refused = (reason: string) => {
      guardedUntil.current = 0
      next.putBack(reason)
    }
    next
      .send(() => sendLatest(next.message))
      .then((outcome) => {
        if (outcome?.status === 'refused') refused(outcome.reason)
        if (outcome?.status === 'missing' && !outcome.stopped) pauseQueue(key, { cause: 'unsent' })
      })
      .catch((error) => refused(errorMessage(error)))
  }, [key, draftId, busy, state])

  const actions = useMemo(() => queueActions(key), [key])
  return { ...state, ...actions }
}
