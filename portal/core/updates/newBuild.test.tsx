import { expect, onTestFinished, test, vi } from 'vitest'
import { renderHook } from 'vitest-browser-react'
import { fakeServer } from '#tests/support/fakeServer.ts'
import { checkForNewBuild, markNewBuildAvailable, startNewBuildWatcher, useNewBuild } from './newBuild.ts'

const entryPage = (name: string) => `<SCRIPT type='module' crossorigin src="/assets/${name}.js"></SCRIPT>`

test('a newer build is recognized by its entry module, with at most one request every half minute', async () => {
  // Scripts that are inserted like this do not run.
  document.head.insertAdjacentHTML('beforeend', entryPage('running'))
  vi.useFakeTimers({ toFake: ['Date'] })
  onTestFinished(() => void vi.useRealTimers())
  const responses = [
    new Response(entryPage('running')),
    new Response(entryPage('error'), { status: 503 }),
    new Response(entryPage('newer')),
  ]
  const requests = fakeServer({ 'GET /index.html': () => responses.shift() })
  const { result, act } = await renderHook(useNewBuild)
  const checkAfter = (seconds: number) => {
    vi.setSystemTime(Date.now() + seconds * 1000)
    return act(checkForNewBuild)
  }
  startNewBuildWatcher()

  await checkAfter(0)
  await checkAfter(29)
  expect(requests).toHaveLength(1)
  await checkAfter(1)
  expect([requests.length, result.current.available]).toEqual([2, false])

  const online = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  await act(markNewBuildAvailable)
  expect(result.current.available).toBe(false)
  online.mockRestore()

  vi.stubGlobal('brivokDesktop', {})
  await checkAfter(30)
  expect(requests).toHaveLength(2)

  vi.stubGlobal('brivokDesktop', undefined)
  await checkAfter(30)
  expect(result.current.available).toBe(true)
})
