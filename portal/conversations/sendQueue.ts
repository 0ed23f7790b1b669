// Messages typed while the agent still answers, a queue for each draft id. They live as long as the page.
import { createStore } from '#base/store.ts'
import type { Attachment } from '#core/chat/attachments.ts'

export type QueuedMessage = { id: number; text: string; files: Attachment[]; sociedad?: string }

/** The user stopped the answer, or a message could not be sent; `reason` is the refusal's own text. */
export type QueuePause = { cause: 'stopped' } | { cause: 'unsent'; reason?: string }
export type SendQueueState = { items: QueuedMessage[]; paused: QueuePause | null }

type Queues = ReadonlyMap<string, SendQueueState>

const EMPTY: SendQueueState = { items: [], paused: null }

export const queueStore = createStore<Queues>(new Map())
const parked = new Map<string, Queues>()
let lastId = 0
let owner = Symbol()

export const getQueue = (key: string) => queueStore.get().get(key) ?? EMPTY

/** An empty queue is never paused. */
function change(key: string, fields: Partial<SendQueueState>) {
  const next = { ...getQueue(key), ...fields }
  queueStore.update((all) => new Map(all).set(key, next.items.length ? next : EMPTY))
}

export const pauseQueue = (key: string, paused: QueuePause) => change(key, { paused })

export function queueActions(key: string) {
  const without = (id: number) => getQueue(key).items.filter((item) => item.id !== id)
  return {
    add(text: string, files: Attachment[] = [], sociedad?: string) {
      change(key, { items: [...getQueue(key).items, { id: ++lastId, text, files, sociedad }] })
    },
    remove: (id: number) => change(key, { items: without(id) }),
    pause: () => pauseQueue(key, { cause: 'stopped' }),
    resume: () => change(key, { paused: null }),
    sendNow(id: number) {
      const chosen = getQueue(key).items.find((item) => item.id === id)
      if (chosen) change(key, { items: [chosen, ...without(id)], paused: null })
    },
  }
}

/** The message whose turn it is, with the way back for when it cannot be sent. */
export function takeNext(key: string) {
  const { items, paused } = getQueue(key)
  const [message, ...rest] = items
  if (paused || !message) return undefined
  const takenFrom = owner
  change(key, { items: rest })
  return {
    message,
    putBack(reason: string) {
      if (takenFrom !== owner) return
      change(key, { items: [message, ...getQueue(key).items], paused: { cause: 'unsent', reason } })
    },
  }
}

export function discardQueues() {
  owner = Symbol()
  parked.clear()
  queueStore.set(new Map())
}

/** Puts the queues of one company aside and brings back those that were waiting with the other. */
export function swapQueues(from: string, to: string) {
  owner = Symbol()
  parked.set(from, queueStore.get())
  queueStore.set(parked.get(to) ?? new Map())
  parked.delete(to)
}
