// Messages typed while the agent still answers, a queue for each draft id.
import { createStore } from '#base/store.ts'
import type { Attachment } from '#core/chat/attachments.ts'
import { onTakenElsewhere, tellTaken } from '#core/drafts.ts'
import type { MessageOrigin } from './composerBus.ts'
import { messageNotes, newNoteKey } from './messageNotes.ts'

export type QueuedMessage = {
  id: number
  text: string
  files: Attachment[]
  sociedad?: string
  origin?: MessageOrigin
  /** Names its note in the storage; absent when the storage would not take one. */
  noteKey?: string
  /** It has outlasted a reload, which files do not. */
  filesLost?: boolean
}

export type QueuePlace = Pick<QueuedMessage, 'id' | 'noteKey'>

/**
 * The user stopped the answer, the queue was left by an earlier page, or a message could not be sent; `reason` is the
 * refusal's own text.
 */
type QueuePause = { cause: 'stopped' | 'recovered' } | { cause: 'unsent'; reason?: string }
export type SendQueueState = { items: QueuedMessage[]; paused: QueuePause | null }

type Queues = ReadonlyMap<string, SendQueueState>

const EMPTY: SendQueueState = { items: [], paused: null }

export const queueStore = createStore<Queues>(new Map())
const parked = new Map<string, Queues>()
let lastId = 0
let owner = Symbol()

export const getQueue = (key: string) => queueStore.get().get(key) ?? EMPTY

export const hasWaitingMessages = () =>
  [...queueStore.get().values()].some(({ items, paused }) => items.length > 0 && !paused)

/** An empty queue is never paused. */
function change(key: string, fields: Partial<SendQueueState>) {
  const next = { ...getQueue(key), ...fields }
  queueStore.update((all) => new Map(all).set(key, next.items.length ? next : EMPTY))
}

export function pauseQueue(key: string, paused: QueuePause) {
  if (getQueue(key).items.length) change(key, { paused })
}

const notesOf = (key: string) => messageNotes('en-cola', key)
const nameOf = (key: string) => `en-cola:${key}`

function noted(key: string, message: QueuedMessage): QueuedMessage {
  const { text, files, sociedad, origin, noteKey = newNoteKey() } = message
  notesOf(key).write(noteKey, { text, options: { files, sociedad, ...origin } })
  return { ...message, noteKey: notesOf(key).has(noteKey) ? noteKey : undefined }
}

function removeMessage(key: string, id: number) {
  const { items } = getQueue(key)
  const noteKey = items.find((item) => item.id === id)?.noteKey
  if (noteKey) {
    notesOf(key).remove(noteKey)
    tellTaken(nameOf(key), noteKey)
  }
  change(key, { items: items.filter((item) => item.id !== id) })
}

/** Another tab shows the same notes, and sends or removes them there. */
export const followQueue = (key: string) =>
  onTakenElsewhere(nameOf(key), (noteKey) =>
    change(key, { items: getQueue(key).items.filter((item) => item.noteKey !== noteKey) }),
  )

/** Brings back what an earlier page left in the queue. It waits for the user: its moment may have passed. */
export function recoverQueue(key: string) {
  if (queueStore.get().has(key)) return
  const items = notesOf(key)
    .read()
    .map(({ key: noteKey, text, options: { sociedad, ...origin }, filesLost }) => {
      return { id: ++lastId, text, files: [], sociedad, origin, noteKey, filesLost }
    })
  change(key, { items, paused: { cause: 'recovered' } })
}

export function queueActions(key: string) {
  const without = (id: number) => getQueue(key).items.filter((item) => item.id !== id)
  return {
    /** `place` is that of a message which was taken out to be edited. */
    add(text: string, files: Attachment[] = [], sociedad?: string, origin?: MessageOrigin, place?: QueuePlace) {
      const message = noted(key, { id: place?.id ?? ++lastId, noteKey: place?.noteKey, text, files, sociedad, origin })
      const { items } = getQueue(key)
      const next = items.findIndex(({ id }) => id > message.id)
      change(key, { items: items.toSpliced(next < 0 ? items.length : next, 0, message) })
    },
    remove: (id: number) => removeMessage(key, id),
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
  if (paused || !items.length) return undefined
  // Another tab shows the same notes, and one that is gone was sent or removed there.
  change(key, { items: items.filter(({ noteKey }) => !noteKey || notesOf(key).has(noteKey)) })
  const [message] = getQueue(key).items
  if (!message) return undefined
  const takenFrom = owner
  removeMessage(key, message.id)
  return {
    message,
    /** Only where no other tab has taken it in the same moment, in which each still saw the note. */
    async send<Outcome>(send: () => Outcome): Promise<Awaited<Outcome> | undefined> {
      const { noteKey } = message
      if (!noteKey || !navigator.locks) return await send()
      const name = `brivok:queued:${noteKey}`
      return navigator.locks.request(name, { ifAvailable: true }, (isMine) => (isMine ? send() : undefined))
    },
    putBack(reason: string) {
      if (takenFrom !== owner) return
      change(key, { items: [noted(key, message), ...getQueue(key).items], paused: { cause: 'unsent', reason } })
    },
  }
}

/** For a composer that turns to another conversation: what waits was written for the one before, and goes out only on demand. */
export function leaveQueue(key: string): SendQueueState {
  const left = getQueue(key)
  if (!left.paused) pauseQueue(key, { cause: 'recovered' })
  return left
}

/**
 * The new chat gives way to its conversation, and what was queued meanwhile follows the first message there. `left` is
 * the queue as it was when somebody left the new chat before that.
 */
export function moveQueue(from: string, to: string, left = getQueue(from)) {
  if (left.paused) return
  const waiting = getQueue(from).items.filter((item) => left.items.includes(item))
  for (const { id, text, files, sociedad, origin } of waiting) {
    removeMessage(from, id)
    queueActions(to).add(text, files, sociedad, origin)
  }
}

/** With what an earlier page left in it. */
export function discardQueue(key: string) {
  recoverQueue(key)
  for (const { id } of getQueue(key).items) removeMessage(key, id)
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
