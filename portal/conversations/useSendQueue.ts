import { useEffect, useEffectEvent, useMemo, useRef } from 'react'
import { useStore } from '#base/store.ts'
import { errorMessage } from '#core/api/errors.ts'
import type { SendOutcome } from './messageTypes.ts'
import {
  attachQueueToComposer,
  canSendNextMessage,
  createQueueActions,
  getSendQueue,
  pauseQueue,
  type QueuedMessage,
  queueStore,
  takeNextMessage,
} from './sendQueue.ts'

/**
 * How long to wait for `busy` after passing a message to `send`. Without this wait, the next message would be sent at
 * the same time.
 */
const MAX_BUSY_DELAY_MS = 4000

// biome-ignore lint/suspicious/noConfusingVoidType: the caller may have no outcome to return
type SendQueued = (message: QueuedMessage) => Promise<SendOutcome | void> | void

/**
 * Sends the queued messages one by one, oldest first, whenever the conversation is not `busy`. If `send` throws or
 * resolves to `rejected`, the message returns to the queue, and the queue is paused. When the page closes, the composer
 * with `draftId` receives the remaining messages.
 */
export function useSendQueue(queueId: string, busy: boolean, send: SendQueued, draftId?: string) {
  const state = useStore(queueStore, () => getSendQueue(queueId))
  const guardedUntil = useRef(0)

  const sendLatest = useEffectEvent(send)

  useEffect(() => attachQueueToComposer(queueId, draftId), [queueId, draftId])

  useEffect(() => {
    if (busy) guardedUntil.current = 0
    if (busy || !canSendNextMessage(state) || Date.now() < guardedUntil.current) return
    const next = takeNextMessage(queueId)
    if (!next) return
    guardedUntil.current = Date.now() + MAX_BUSY_DELAY_MS

    const returnToQueue = (reason: string) => {
      guardedUntil.current = 0
      next.putBack(reason)
    }
    // Call `send` asynchronously. If it throws, the message returns to the queue.
    Promise.resolve()
      .then(() => sendLatest(next.message))
      .then((outcome) => {
        if (outcome?.status === 'rejected') returnToQueue(outcome.reason)
        if (outcome?.status === 'missing' && !outcome.stopped) pauseQueue(queueId, { cause: 'unsent' })
      })
      .catch((error) => returnToQueue(errorMessage(error)))
  }, [queueId, busy, state])

  const actions = useMemo(() => createQueueActions(queueId), [queueId])
  return { ...state, ...actions }
}
