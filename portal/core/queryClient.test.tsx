import { QueryObserver } from '@tanstack/react-query'
import { expect, onTestFinished, test, vi } from 'vitest'
import { MINUTE_MS } from '#locale/calendar.ts'
import { keepDataFresh } from './otherTabs.ts'
import { queryClient } from './queryClient.ts'

test('after a night offline, visible data is refetched once, when the user looks at the tab again', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  const [online, hidden] = [vi.spyOn(navigator, 'onLine', 'get'), vi.spyOn(document, 'hidden', 'get')]
  const fetchData = vi.fn(async () => 1)
  const settled = () => expect.poll(() => queryClient.isFetching()).toBe(0)
  queryClient.mount()
  const stopFollowing = keepDataFresh(queryClient)
  const leave = new QueryObserver(queryClient, { queryKey: ['widget'], queryFn: fetchData }).subscribe(() => {})
  onTestFinished(() => {
    leave()
    stopFollowing()
    queryClient.unmount()
    vi.useRealTimers()
  })
  await settled()

  online.mockReturnValue(false)
  hidden.mockReturnValue(true)
  dispatchEvent(new Event('offline'))
  vi.setSystemTime(Date.now() + 540 * MINUTE_MS)
  online.mockReturnValue(true)
  dispatchEvent(new Event('online'))
  await settled()
  expect(fetchData).toHaveBeenCalledTimes(1)

  hidden.mockReturnValue(false)
  document.dispatchEvent(new Event('visibilitychange', { bubbles: true }))
  await settled()
  document.dispatchEvent(new Event('visibilitychange', { bubbles: true }))
  await settled()
  expect(fetchData).toHaveBeenCalledTimes(2)
})
