import { QueryClient, QueryObserver } from '@tanstack/react-query'
import { expect, onTestFinished, test, vi } from 'vitest'
import { MINUTE_MS } from '#locale/calendar.ts'
import { announceChanges, keepDataFresh } from './otherTabs.ts'

/** Simulates a tab that shows one figure and listens to the other tabs until the test ends. */
async function openTab({ hidden = false } = {}) {
  const page = Object.assign(new EventTarget(), { hidden })
  vi.stubGlobal('document', page)
  const cache = new QueryClient()
  const fetchFigure = vi.fn(() => 1)
  new QueryObserver(cache, { queryKey: ['widget'], queryFn: fetchFigure }).subscribe(() => {})
  await expect.poll(() => cache.isFetching()).toBe(0)
  onTestFinished(keepDataFresh(cache))
  return { page, fetchFigure }
}

test('after a write in another tab, a hidden tab refetches its data once it becomes visible', async () => {
  const { page, fetchFigure } = await openTab({ hidden: true })
  const otherTab = new BroadcastChannel('brivok.written')
  const received = new Promise((hear) => otherTab.addEventListener('message', hear))
  otherTab.postMessage(null)
  otherTab.postMessage(null)
  announceChanges()
  await received
  expect(fetchFigure).toHaveBeenCalledTimes(1)

  page.hidden = false
  page.dispatchEvent(new Event('visibilitychange'))
  page.dispatchEvent(new Event('visibilitychange'))
  await expect.poll(() => fetchFigure.mock.calls.length).toBe(2)
  otherTab.close()
})

test('data that is half an hour old is refetched in a visible tab, and in a hidden one once it becomes visible', async () => {
  vi.useFakeTimers({ now: Date.parse('2026-01-01T12:00:00Z'), toFake: ['Date', 'setInterval', 'clearInterval'] })
  onTestFinished(() => void vi.useRealTimers())
  const { page, fetchFigure } = await openTab()
  vi.advanceTimersByTime(29 * MINUTE_MS)
  expect(fetchFigure).toHaveBeenCalledTimes(1)
  vi.advanceTimersByTime(MINUTE_MS)
  await expect.poll(() => fetchFigure.mock.calls.length).toBe(2)

  page.hidden = true
  vi.advanceTimersByTime(90 * MINUTE_MS)
  expect(fetchFigure).toHaveBeenCalledTimes(2)
  page.hidden = false
  page.dispatchEvent(new Event('visibilitychange'))
  await expect.poll(() => fetchFigure.mock.calls.length).toBe(3)
})

test("yesterday's figures are refetched only when the new day has begun on the server too", async () => {
  vi.useFakeTimers({ now: Date.parse('2026-01-01T02:59:00Z'), toFake: ['Date', 'setInterval', 'clearInterval'] })
  onTestFinished(() => void vi.useRealTimers())
  const { fetchFigure } = await openTab()
  vi.advanceTimersByTime(5 * MINUTE_MS)
  expect(fetchFigure).toHaveBeenCalledTimes(1)
  vi.advanceTimersByTime(2 * MINUTE_MS)
  await expect.poll(() => fetchFigure.mock.calls.length).toBe(2)
})
