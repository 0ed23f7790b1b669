import { EventEmitter } from 'node:events'
import { readFileSync } from 'node:fs'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { scratchFolder } from './scratch-folder.fixture.ts'
import { createUpdateHistory } from './update-history.ts'
import { configureUpdates } from './updates.ts'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/** Every check takes 100 ms and ends with the given event. */
function program(outcome: 'update-available' | 'update-not-available' | 'error') {
  const client = Object.assign(new EventEmitter(), {
    checkForUpdates: vi.fn(async () => {
      await new Promise((resolve) => setTimeout(resolve, 100))
      client.emit(outcome, new Error('offline'))
      return outcome === 'error' ? Promise.reject(new Error('offline')) : null
    }),
  })
  const app = Object.assign(new EventEmitter(), { quit: vi.fn() })
  const powerMonitor = new EventEmitter()
  const shown: string[] = []
  const updates = configureUpdates({
    client,
    app,
    powerMonitor,
    history: { pending: false, acknowledge: async () => {} },
    onState: ({ phase, progress, notice }) => shown.push(`${phase} ${progress} ${notice}`),
  })
  return { updates, client, app, powerMonitor, shown }
}

test('an update downloads silently, notifies the user when it is ready, and can be installed only then', async () => {
  const { updates, client, app, shown } = program('update-available')
  await vi.advanceTimersByTimeAsync(1100)
  for (const percent of [Number.NaN, 140]) client.emit('download-progress', { percent })
  expect(updates.install).toThrow('La actualización todavía no está lista.')
  client.emit('update-downloaded')
  updates.dismiss()
  await updates.check(true)
  updates.install()
  updates.postpone()
  updates.install()
  await vi.advanceTimersByTimeAsync(120_000)
  expect(shown).toEqual([
    'checking 0 null',
    'downloading 0 null',
    'downloading 0 null',
    'downloading 100 null',
    'ready 100 ready',
    'ready 100 null',
    'ready 100 ready',
    'installing 100 installing',
    'ready 100 ready',
    'installing 100 installing',
  ])
  expect(app.quit).toHaveBeenCalledTimes(2)
})

test.each([
  ['update-not-available', false, 'idle 0 null'],
  ['update-not-available', true, 'idle 0 current'],
  ['update-available', true, 'downloading 0 downloading'],
  ['error', false, 'error 0 null'],
  ['error', true, 'error 0 error'],
] as const)('an automatic check ends with %s; the user asked meanwhile: %s', async (outcome, asked, last) => {
  const { updates, client, shown } = program(outcome)
  await vi.advanceTimersByTimeAsync(1050)
  if (asked) await updates.check(true)
  await vi.advanceTimersByTimeAsync(50)
  expect([shown.at(-1), client.checkForUpdates.mock.calls.length]).toEqual([last, 1])
})

test('focus, waking up and a timer start checks, at least 15 s apart, until the program quits', async () => {
  const { updates, client, app, powerMonitor } = program('update-not-available')
  const counts: number[] = []
  async function advanceTime(ms: number, happen = () => {}) {
    await vi.advanceTimersByTimeAsync(ms)
    happen()
    counts.push(client.checkForUpdates.mock.calls.length)
  }
  await advanceTime(11_000, () => app.emit('browser-window-focus'))
  await advanceTime(5000, () => app.emit('browser-window-focus'))
  await advanceTime(15_000, () => powerMonitor.emit('resume'))
  await advanceTime(30_000, updates.dispose)
  await advanceTime(120_000, () => app.emit('browser-window-focus'))
  expect(counts).toEqual([1, 2, 3, 4, 4])
  expect([vi.getTimerCount(), client.eventNames()]).toEqual([0, []])
})

test('a rejected update is not downloaded again for six hours, unless the user asks for it', async () => {
  const { updates, client, app, shown } = program('update-available')
  const refuse = () => client.emit('error', { code: 'ERR_UPDATER_INVALID_SIGNATURE' })
  const counts: number[] = []
  async function advanceTime(ms: number) {
    await vi.advanceTimersByTimeAsync(ms)
    app.emit('browser-window-focus')
    counts.push(client.checkForUpdates.mock.calls.length)
  }
  await advanceTime(1100)
  refuse()
  await advanceTime(5 * 60 * 60_000)
  void updates.check(true)
  await advanceTime(100)
  refuse()
  expect(shown.slice(-2)).toEqual(['downloading 0 downloading', 'error 0 error'])
  await advanceTime(5 * 60 * 60_000)
  await advanceTime(60 * 60_000)
  expect(counts).toEqual([1, 1, 2, 2, 3])
})

test('if the connection breaks during the download, it starts again at the next check', async () => {
  const { client } = program('update-available')
  await vi.advanceTimersByTimeAsync(1100)
  client.emit('error', new Error('net::ERR_CONNECTION_RESET'))
  await vi.advanceTimersByTimeAsync(60_000)
  expect(client.checkForUpdates).toHaveBeenCalledTimes(2)
})

test.each([
  ['', {}, false],
  ['', { existingProfile: true }, true],
  ['{"version":"0.2"}', { updated: true }, true],
  ['{"version":"0.2.99"}', {}, true],
  ['{"version":"0.3.0","pending":true}', { updated: true }, false],
  ['{"version":"0.2.532","pending":true}', {}, true],
  ['{"version":"0.2.532","pending":false}', { existingProfile: true }, false],
])('with the history %j and the start %j, version 0.2.532 shows what is new: %s', async (stored, start, pending) => {
  const file = scratchFolder({ 'history.json': stored })('history.json')
  const history = await createUpdateHistory({ file, version: '0.2.532', ...start })
  expect([history.pending, readFileSync(file, 'utf8')]).toEqual([pending, `{"version":"0.2.532","pending":${pending}}`])
  await history.acknowledge()
  expect((await createUpdateHistory({ file, version: '0.2.532', ...start })).pending).toBe(false)
})
