import { QueryClient, QueryObserver } from '@tanstack/react-query'
import { expect, test, vi } from 'vitest'
import { followOtherTabs, tellOtherTabs } from './otherTabs.ts'

test('what a tab shows is read anew after a write in another, as soon as somebody looks at it', async () => {
  const page = Object.assign(new EventTarget(), { hidden: true })
  vi.stubGlobal('document', page)
  const cache = new QueryClient()
  let readings = 0
  new QueryObserver(cache, { queryKey: ['widget'], queryFn: () => ++readings }).subscribe(() => {})
  await expect.poll(() => readings).toBe(1)
  const stop = followOtherTabs(cache)

  const otherTab = new BroadcastChannel('brivok.written')
  const heard = new Promise((hear) => otherTab.addEventListener('message', hear))
  otherTab.postMessage(null)
  otherTab.postMessage(null)
  tellOtherTabs()
  await heard
  expect(readings).toBe(1)

  page.hidden = false
  page.dispatchEvent(new Event('visibilitychange'))
  page.dispatchEvent(new Event('visibilitychange'))
  await expect.poll(() => readings).toBe(2)
  stop()
  otherTab.close()
})
