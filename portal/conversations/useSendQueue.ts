import { useEffect, useEffectEvent, useMemo, useRef } from 'react'
import { useStore } from '#base/store.ts'
import { errorMessage } from '#core/api/errors.ts'
import type { SendOutcome } from './messageTypes.ts'
import {
  attachQueueToComposer,
  canSendNext,
  getQueue,
  pauseQueue,
  type QueuedMessage,
  queueActions,
  queueStore,
  takeNextMessage,
} from './sendQueue.ts'

/**
 * How long to hold back the next message after one was passed to `send`. By then, the caller should have reported
 * `busy`.
 */
const GUARD_MS = 4000

// biome-ignore lint/suspicious/noConfusingVoidType: the caller may have no outcome to return
type SendQueued = (message: QueuedMessage) => Promise<SendOutcome | void> | void

/**
 * Sends the messages of the queue, oldest message first, whenever the conversation is not `busy`. `send` should resolve
 * to the outcome of `sendMessage`. If that is `rejected`, or `send` throws, the message returns to the first position and
 * the queue is paused. `draftId` is the composer that shows the queue. It receives the remaining messages when the page
 * closes.
 */
export function useSendQueue(queueId: string, busy: boolean, send: SendQueued, draftId?: string) {
  const state = useStore(queueStore, () => getQueue(queueId))
  const guardedUntil = useRef(0)

  const sendLatest = useEffectEvent(send)

  useEffect(() => attachQueueToComposer(queueId, draftId), [queueId, draftId])

  useEffect(() => {
    if (busy) guardedUntil.current = 0
    if (busy || !canSendNext(state) || Date.now() < guardedUntil.current) return
    const next = takeNextMessage(queueId)
    if (!next) return
    guardedUntil.current = Date.now() + GUARD_MS

    const returnToQueue = (reason: string) => {
      guardedUntil.current = 0
      next.putBack(reason)
    }
    // Do not call `send` while rendering. An error that it throws counts as a rejection.
    Promise.resolve()
      .then(() => sendLatest(next.message))
      .then((outcome) => {
        if (outcome?.status === 'rejected') returnToQueue(outcome.reason)
        if (outcome?.status === 'missing' && !outcome.stopped) pauseQueue(queueId, { cause: 'unsent' })
      })
      .catch((error) => returnToQueue(errorMessage(error)))
  }, [queueId, busy, state])

  const actions = useMemo(() => queueActions(queueId), [queueId])
  return { ...state, ...actions }
}
