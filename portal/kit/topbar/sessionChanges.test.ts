import { QueryClient, QueryObserver } from '@tanstack/react-query'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { isSwitchingCompany } from '#core/api/companySwitch.ts'
import { meQuery } from '#core/session.ts'
import { fakeServer } from '#tests/support/fakeServer.ts'
import { followCompanySwitches, selectCompany } from './sessionChanges.ts'

const cache = new QueryClient()
/** The company in the top bar, or 'inert' while the frame is inert. */
const companyOrInert = () => (isSwitchingCompany.get() ? 'inert' : cache.getQueryData(meQuery.queryKey)?.empresa)

beforeEach(() => {
  cache.setQueryData(['me'], { username: 'ana', empresa: 'norte' })
  onTestFinished(followCompanySwitches(cache))
})

function openOtherTab() {
  const otherTab = new BroadcastChannel('brivok.written')
  onTestFinished(() => otherTab.close())
  return otherTab
}

test('if two tabs switch the company at once, the first stays inert until it shows the company of the second', async () => {
  const otherTab = openOtherTab()
  const { promise: moved, resolve: end } = Promise.withResolvers<void>()
  fakeServer({
    'POST /api/auth/company': () => {
      otherTab.postMessage('goes')
      void navigator.locks.request('brivok:session', () => moved)
      return { empresa: 'sur' }
    },
    'GET /api/auth/me': { username: 'ana', empresa: 'este' },
  })
  const seen = new Set<unknown>()
  onTestFinished(isSwitchingCompany.subscribe(() => seen.add(companyOrInert())))
  await selectCompany(cache, 'sur')
  setTimeout(() => {
    otherTab.postMessage('went')
    end()
  }, 200)
  await expect.poll(companyOrInert).toBe('este')
  expect([...seen]).toEqual(['inert', 'este'])
})

test('if a tab is closed during its company switch, its request may still arrive, so the others check later', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  onTestFinished(() => void vi.useRealTimers())
  const requests = fakeServer({ 'GET /api/auth/me': { username: 'ana', empresa: 'sur' } })
  openOtherTab().postMessage('goes')
  await expect.poll(companyOrInert).toBe('inert')
  await vi.advanceTimersByTimeAsync(9000)
  expect(requests).toEqual([])
  await expect.poll(() => vi.advanceTimersByTimeAsync(1000).then(companyOrInert)).toBe('sur')
})

test('if the server switches the company only after the time limit, all tabs show the new one at once', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  onTestFinished(() => void vi.useRealTimers())
  let empresa = 'norte'
  const late = Promise.withResolvers<object>()
  const requests = fakeServer({
    'POST /api/auth/company': () => late.promise,
    'GET /api/auth/me': () => ({ username: 'ana', empresa }),
  })
  const messages: unknown[] = []
  openOtherTab().onmessage = ({ data }) => messages.push(data)
  const switched = selectCompany(cache, 'sur').catch(() => 'failed')
  await expect.poll(() => requests.length).toBe(1)
  await vi.advanceTimersByTimeAsync(30_000)
  await expect.poll(() => vi.advanceTimersByTimeAsync(100).then(companyOrInert)).toBe('norte')
  expect(await switched).toBe('failed')

  empresa = 'sur'
  late.resolve({ empresa })
  await expect.poll(() => vi.advanceTimersByTimeAsync(100).then(companyOrInert)).toBe('sur')
  expect(messages).toEqual(['goes', 'went', 'went'])
})

test('after two switches in a row, a late response to the first check is ignored', async () => {
  const otherTab = openOtherTab()
  const first = Promise.withResolvers<object>()
  const responses: unknown[] = [first.promise]
  const requests = fakeServer({ 'GET /api/auth/me': () => responses.shift() ?? { username: 'ana', empresa: 'este' } })
  otherTab.postMessage('went')
  await expect.poll(() => requests.length).toBe(1)
  otherTab.postMessage('went')
  await expect.poll(() => cache.getQueryData(meQuery.queryKey)?.empresa).toBe('este')
  first.resolve({ username: 'ana', empresa: 'sur' })
  await expect.poll(companyOrInert).toBe('este')
})

test('a first request that is still running when another tab switches the company is sent again', async () => {
  const responses = [Promise.withResolvers<string>().promise, Promise.resolve('of the new company')]
  const observer = new QueryObserver(cache, { queryKey: ['estudio'], queryFn: () => responses.shift() })
  onTestFinished(observer.subscribe(() => {}))
  fakeServer({ 'GET /api/auth/me': { username: 'ana', empresa: 'sur' } })
  openOtherTab().postMessage('went')
  await expect.poll(() => observer.getCurrentResult().data).toBe('of the new company')
})
