import { setImmediate as nextTick } from 'node:timers/promises'
import { expect, test, vi } from 'vitest'
import { fetchNewestHistoryPage, fetchOlderPagesUntil } from '#core/chat/fetchHistory.ts'
import {
  advanceTimersUntil,
  connectToDemoServer,
  failWithNetworkError,
  installFakeTimers,
  simulateOtherTab,
} from './chat.fixture.ts'

installFakeTimers()

const STEPS = 40
const REQUESTS = ['gracias', 'hola', 'demo: eventos', 'demo: corte', 'demo: caida', 'demo: espera']
const FAULTS = [
  ...[429, 500, 503].map((status) => ({ path: '/chat$', status })),
  ...[500, 503].map((status) => ({ path: '/chat$', status, afterWork: true })),
  ...[0, 90, 700].map((cutAfterBytes) => ({ path: '/chat$', cutAfterBytes })),
  ...['/stream$', '/stop$', '/conversations/[^/]+$'].map((path) => ({ path, status: 500 })),
  ...['/stream$', '/conversations/[^/]+$'].map((path) => ({ path, cutAfterBytes: 50 })),
]

test.each([1, 2, 3, 4])('after random failures, each message is in exactly one place (%i)', async (seed) => {
  let state = seed * 7919
  function below(limit: number) {
    state = (state * 48271) % 2147483647
    return state % limit
  }
  const pick = <Item>(list: Item[]) => list[below(list.length)] as Item

  const server = await connectToDemoServer()
  const { id, faults } = server
  const [tab, otherTab] = [await simulateOtherTab(), await simulateOtherTab()]
  const unsent = (one = tab) => one.getConversation(id).messages.filter(tab.isUnconfirmed)
  const typed: string[] = []
  /** The rejected messages, which return to the composer. */
  const returned: string[] = []

  async function send({ sendMessage }: typeof tab) {
    const text = returned.pop() ?? `${pick(REQUESTS)} (${typed.length})`
    if (!typed.includes(text)) typed.push(text)
    const { status } = await sendMessage(id, text)
    if (status === 'rejected') returned.push(text)
  }
  function reload() {
    tab.removeConversations(() => true)
    return tab.loadConversation(id).catch(() => {})
  }
  const ACTIONS = [
    () => send(tab),
    () => send(tab),
    () => send(tab),
    () => send(otherTab),
    () => tab.resendMessage(id, unsent()[0]?.id ?? 0),
    () => void [tab, otherTab].map((one) => one.resendMessage(id, unsent(one)[0]?.id ?? 0)),
    () => tab.regenerateLast(id),
    () => tab.stopReply(id),
    () => tab.refreshConversation(id),
    () => otherTab.resumeIfRunning(id),
    server.release,
    reload,
  ]

  await Promise.all([reload(), otherTab.loadConversation(id)])
  for (let step = 0; step < STEPS; step += 1) {
    if (below(2)) faults.add(pick(FAULTS))
    if (!below(6))
      server.once(
        /\/chat$/,
        pick([failWithNetworkError, (pass: () => Promise<unknown>) => pass().then(failWithNetworkError)]),
      )
    void pick(ACTIONS)()
    for (let wait = below(30); wait > 0; wait -= 1) {
      await nextTick()
      await vi.advanceTimersByTimeAsync(50)
    }
  }

  faults.clear()
  await advanceTimersUntil(() => {
    void server.release()
    return ![tab, otherTab].some((one) => one.getConversation(id).streaming)
  })
  let read = false
  void reload().then(() => {
    read = true
  })
  await advanceTimersUntil(() => read)
  const { signal } = new AbortController()
  const { messages } = await fetchOlderPagesUntil(id, await fetchNewestHistoryPage(id, signal), signal, () => false)
  const recorded = messages.flatMap((row) => (row.role === 'user' ? row.content : []))
  const places = [...recorded, ...unsent().map(({ text }) => text), ...returned]
  expect(places.toSorted()).toEqual(typed.toSorted())
})
