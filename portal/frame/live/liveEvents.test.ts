import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { subscribeToLiveEvents } from './liveEvents.ts'

let sources: FakeSource[]
let raised: CustomEvent[]
let page: EventTarget & { hidden: boolean }

class FakeSource {
  url: string
  close = vi.fn()
  onerror = () => {}
  onmessage = (_: { data: string; lastEventId: string }) => {}
  constructor(url: string) {
    this.url = url
    sources.push(this)
  }
}

function sendEvent(event: unknown, lastEventId = '') {
  sources.at(-1)?.onmessage({ data: typeof event === 'string' ? event : JSON.stringify(event), lastEventId })
}

function follow(streamKey = 'ana:cruz') {
  const batches: string[][] = []
  return { batches, stop: subscribeToLiveEvents(streamKey, (keys) => batches.push(keys)) }
}

beforeEach(() => {
  const stored = new Map<string, string>()
  sources = []
  raised = []
  vi.useFakeTimers()
  page = Object.assign(new EventTarget(), { hidden: false })
  vi.stubGlobal('document', page)
  vi.stubGlobal('EventSource', FakeSource)
  vi.stubGlobal('dispatchEvent', (event: CustomEvent) => raised.push(event))
  vi.stubGlobal('localStorage', { getItem: (key: string) => stored.get(key) ?? null, setItem: stored.set.bind(stored) })
})
afterEach(() => void vi.useRealTimers())

test.each([
  [{ tipo: 'task_done' }, ['board', 'widget', 'obj-rows', 'active-runs', 'tasks-active', 'task'], []],
  [{ tipo: 'chat_notice', ref: 'c1' }, ['active-runs', 'tasks-active'], ['brivok:chat-notice']],
  [
    { tipo: 'reconcile', mensaje: '{"stage":"error"}' },
    [
      'bank-accounting',
      'bank-workspace',
      'bank-groups',
      'bank-history',
      'reconcile-control',
      'bank-dashboard',
      'reconcile',
      'recon-matches',
      'reconcilers',
    ],
    ['brivok:reconcile'],
  ],
  [{ tipo: 'reconcile', mensaje: 'not json' }, ['reconcilers'], ['brivok:reconcile']],
  [{ tipo: 'constructor' }, [], []],
  ['{broken', [], []],
])('%j makes the queries %j stale and dispatches %j', (event, keys, events) => {
  const { batches } = follow()
  sendEvent(event)
  vi.runAllTimers()
  expect(batches.flat()).toEqual(keys)
  expect(raised.map(({ type }) => type)).toEqual(events)
})

test('a burst refetches each query once, and later events do not delay it', () => {
  const { batches } = follow()
  sendEvent({ tipo: 'job_done' })
  vi.advanceTimersByTime(99)
  sendEvent({ tipo: 'documents' })
  vi.advanceTimersByTime(1)
  expect(batches).toHaveLength(1)
  expect(batches[0]?.filter((key) => key === 'board')).toEqual(['board'])
})

test('in a long burst each refetch ends or fails before the next one starts, and no event is lost', async () => {
  const readings: Array<{ keys: string[]; fail(): void }> = []
  subscribeToLiveEvents('ana:cruz', (keys) => new Promise((_, fail) => readings.push({ keys, fail })))
  for (const tipo of ['task_done', 'job_failed', 'documents']) {
    sendEvent({ tipo })
    await vi.advanceTimersByTimeAsync(1000)
  }
  expect(readings).toHaveLength(1)
  readings[0]?.fail()
  await vi.advanceTimersByTimeAsync(100)
  expect(readings).toHaveLength(2)
  expect(readings[1]?.keys).toEqual(expect.arrayContaining(['jobs', 'documents']))
})

test('a broken connection continues after the last event, and so does the next start of the same user', () => {
  follow()
  sendEvent('{broken', 'a&7')
  sendEvent({ tipo: 'documents' })
  sources[0]?.onerror()
  expect(sources[0]?.close).toHaveBeenCalled()
  vi.advanceTimersByTime(4999)
  expect(sources).toHaveLength(1)
  vi.advanceTimersByTime(1)
  follow()
  follow('luis:cruz')
  expect(sources.map(({ url }) => url.replace('/api/events?cursor=', ''))).toEqual(['0', 'a%267', 'a%267', '0'])
})

test('a hidden tab closes its connection, and later continues after its own last event', () => {
  follow()
  sendEvent({ tipo: 'documents' }, 'own')
  function setPageVisible(shown: boolean) {
    page.hidden = !shown
    page.dispatchEvent(new Event('visibilitychange'))
  }
  setPageVisible(false)
  expect(sources[0]?.close).toHaveBeenCalled()
  localStorage.setItem('brivok.live.cursor:ana:cruz', 'of another tab')
  vi.runAllTimers()
  expect(sources).toHaveLength(1)
  setPageVisible(true)
  expect(sources.map(({ url }) => url.split('=')[1])).toEqual(['0', 'own'])
})

test('after the end nothing is refetched and nothing reconnects', () => {
  const { batches, stop } = follow()
  sendEvent({ tipo: 'documents' })
  sources[0]?.onerror()
  stop()
  vi.runAllTimers()
  expect([batches.length, sources.length]).toEqual([0, 1])
})
