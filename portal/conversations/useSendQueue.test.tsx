import { memo } from 'react'
import { afterEach, expect, onTestFinished, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { failing, fakeServer, type SeenRequest } from '#tests/support/fakeServer.ts'
import { getConversation, useConversation } from './conversationStore.ts'
import { emptyChatRuntime } from './emptyChatRuntime.ts'
import { sendMessage } from './sending.ts'
import { getQueue, queueActions, queueStore, takeNext } from './sendQueue.ts'
import { stopReply } from './stopping.ts'
import { useSendQueue } from './useSendQueue.ts'

afterEach(() => emptyChatRuntime({ of: 'user' }))

const KEY = 'c'
const queue = queueActions(KEY)
const waiting = () => getQueue(KEY).items.map(({ text }) => text)

const Host = memo(({ seccion }: { seccion?: string }) => {
  useSendQueue(KEY, useConversation('c').streaming, async ({ text, files, sociedad, origin }) => {
    if (text === 'sin conversación') throw new Error('No se pudo crear.')
    return sendMessage('c', text, { files, sociedad, seccion, ...origin })
  })
  return null
})

/** Each answer stays open until `finish`; the text "no" is refused. */
function slowAgent() {
  const open: Array<ReadableStreamDefaultController<Uint8Array>> = []
  const bodies: Array<{ text: string }> = []
  const end = (stream = open.shift()) => stream?.close()
  // A page that leaves ends its requests; here one would keep the conversation's turn from the next test.
  onTestFinished(() => {
    for (const stream of open) end(stream)
  })
  fakeServer({
    'POST /api/conversations/c/stop': () => end(),
    'POST /api/conversations/c/chat': ({ body }: SeenRequest) => {
      bodies.push(body as { text: string })
      if (bodies.at(-1)?.text === 'no') return failing(429, 'Sin cupo.')()
      return new Response(new ReadableStream({ start: (controller) => void open.push(controller) }))
    },
  })
  return {
    bodies,
    hasGot: (...texts: string[]) => expect.poll(() => bodies.map(({ text }) => text)).toEqual(texts),
    finish() {
      open[0]?.enqueue(new TextEncoder().encode('data: {"type":"done"}\n\n'))
      end()
    },
  }
}

test('messages go out one by one; a stop holds them, and "send now" jumps the line', async () => {
  const agent = slowAgent()
  for (const text of ['a', 'b', 'c', 'd']) queue.add(text, [], 'insumos')
  const screen = await render(<Host seccion="Ventas" />)
  await agent.hasGot('a')
  await screen.rerender(<Host seccion="Ventas del mes" />)
  agent.finish()
  await agent.hasGot('a', 'b')
  expect(agent.bodies[1]).toEqual({ text: 'b', sociedad: 'insumos', seccion: 'Ventas del mes' })

  queue.pause()
  stopReply('c')
  await expect.poll(() => getConversation('c').streaming).toBe(false)
  expect(waiting()).toEqual(['c', 'd'])

  queue.sendNow(getQueue(KEY).items[1]?.id ?? 0)
  await agent.hasGot('a', 'b', 'd')
  agent.finish()
  await agent.hasGot('a', 'b', 'd', 'c')
})

test.each([
  ['no', 'Sin cupo.'],
  ['sin conversación', 'No se pudo crear.'],
])('"%s" cannot be sent: it goes back to the head, and nothing overtakes it', async (text, reason) => {
  const agent = slowAgent()
  queue.add(text)
  queue.add('después')
  await render(<Host />)
  await expect.poll(() => getQueue(KEY).paused).toEqual({ cause: 'unsent', reason })
  expect(waiting()).toEqual([text, 'después'])
  expect(getConversation('c').messages).toEqual([])

  queue.remove(getQueue(KEY).items[0]?.id ?? 0)
  queue.resume()
  await expect.poll(() => agent.bodies.at(-1)?.text).toBe('después')
})

test('of what an earlier page left, "send now" sends that one alone', async () => {
  const agent = slowAgent()
  for (const text of ['a', 'b', 'c']) queue.add(text)
  queueStore.set(new Map())
  await render(<Host />)
  await expect.poll(waiting).toEqual(['a', 'b', 'c'])
  queue.sendNow(getQueue(KEY).items[1]?.id ?? 0)
  await agent.hasGot('b')
  agent.finish()
  await expect.poll(() => getConversation('c').streaming).toBe(false)
  expect(getQueue(KEY)).toMatchObject({ items: [{ text: 'a' }, { text: 'c' }], paused: { cause: 'recovered' } })
})

test('whoever comes back to a queue finds what waits there: nothing that was sent elsewhere, and nothing that goes out hours later', async () => {
  const agent = slowAgent()
  vi.setSystemTime(Date.now() - 5 * 3_600_000)
  onTestFinished(() => void vi.useRealTimers())
  for (const text of ['a', 'b']) queue.add(text)
  const thisTab = queueStore.get()
  await takeNext(KEY)?.send(() => {})
  queueStore.set(thisTab)
  vi.useRealTimers()
  const { unmount } = await render(<Host />)
  await expect.poll(() => getQueue(KEY)).toMatchObject({ items: [{ text: 'b' }], paused: { cause: 'recovered' } })
  await unmount()

  queue.remove(getQueue(KEY).items[0]?.id ?? 0)
  const before = queueStore.get()
  queue.add('from another tab')
  queueStore.set(before)
  await render(<Host />)
  await expect.poll(waiting).toEqual(['from another tab'])
  expect(agent.bodies).toEqual([])
})

test('a waiting message is stored until the moment in which it is sent', async () => {
  queue.add('a')
  const stored = () => Object.values(localStorage).some((note) => note.includes('"text":"a"'))
  const next = takeNext(KEY)
  expect(stored()).toBe(true)
  await next?.send(() => expect(stored()).toBe(false))
})

test('an empty queue is never paused', () => {
  queue.pause()
  queue.add('a')
  expect(getQueue(KEY).paused).toBeNull()
})

test('a queue outlasts a reload with its section, waits for the user, and leaves out what another tab has sent', async () => {
  const agent = slowAgent()
  for (const text of ['a', 'b']) queue.add(text, [], undefined, { seccion: 'Bancos', contexto: 'Marzo' })
  const otherTab = queueStore.get()
  queueStore.set(new Map())
  await render(<Host />)
  await expect.poll(() => getQueue(KEY)).toMatchObject({ items: { length: 2 }, paused: { cause: 'recovered' } })

  const thisTab = queueStore.get()
  queueStore.set(otherTab)
  await takeNext(KEY)?.send(() => {})
  queueStore.set(thisTab)
  queue.resume()
  await expect.poll(() => agent.bodies).toEqual([{ text: 'b', seccion: 'Bancos', contexto: 'Marzo' }])
})

test('a message that two tabs take in the same moment goes out once', async () => {
  const Tab = ({ send }: { send: () => Promise<void> }) => {
    useSendQueue(KEY, false, send)
    return null
  }
  const answered = Promise.withResolvers<void>()
  onTestFinished(() => answered.resolve())
  const [here, there] = [vi.fn(() => answered.promise), vi.fn(() => answered.promise)]
  queue.add('a')
  const [otherTab, notes] = [queueStore.get(), Object.entries(localStorage)]
  const { unmount } = await render(<Tab send={here} />)
  await expect.poll(() => here).toHaveBeenCalledOnce()
  await unmount()

  // The other tab has not heard of it yet.
  for (const [key, note] of notes) localStorage.setItem(key, note)
  queueStore.set(otherTab)
  await render(<Tab send={there} />)
  await expect.poll(waiting).toEqual([])
  await navigator.locks.query()
  expect(there).not.toHaveBeenCalled()
})
