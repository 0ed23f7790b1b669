import { expect, onTestFinished, test, vi } from 'vitest'
import { createPendingLaunch, parseLaunchArgs } from './launch.ts'
import { scratchFolder } from './scratch-folder.fixture.ts'

const parse = (...args: string[]) =>
  parseLaunchArgs(['brivok.exe', ...args], { fileExists: (path) => !path.includes('gone') })

test.each([
  [['--adjuntar'], 'attach', 0],
  [['--adjuntar', '--nueva-conversacion'], 'new-chat', 0],
  [['--nueva-conversacion', '--adjuntar'], 'new-chat', 0],
  [['--nueva-conversacion', '/a.PDF'], 'files', 1],
  [['a.pdf', '/gone.pdf', '/a.exe', '/a\0.pdf', '--log=/a.log', '--updated'], null, 0],
  [Array<string>(250).fill('/a.pdf'), 'files', 200],
])('command line %# is parsed correctly', (args, action, count) => {
  expect([parse(...args).action, parse(...args).files.length]).toEqual([action, count])
})

test('several quick starts become one launch request, which is announced and returned once', async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const at = scratchFolder({ 'a.txt': 'a', 'b.txt': 'b' })
  const announce = vi.fn()
  const launch = createPendingLaunch(parse('--adjuntar'), announce)
  for (const arg of [at('b.txt'), at('a.txt'), at('b.txt'), '--nueva-conversacion']) {
    launch.merge(parse(arg))
    vi.advanceTimersByTime(349)
  }
  expect(announce).not.toHaveBeenCalled()
  vi.advanceTimersByTime(1)

  const files = [
    { name: 'b.txt', base64: 'Yg==' },
    { name: 'a.txt', base64: 'YQ==' },
  ]
  expect(await Promise.all([launch.take(), launch.take()])).toEqual([{ type: 'files', files }, null])
  launch.merge(parse())
  vi.runAllTimers()
  expect(announce).toHaveBeenCalledOnce()
})

test('a missing file makes the whole launch request fail', async () => {
  const at = scratchFolder({ 'a.txt': 'a' })
  const launch = createPendingLaunch(parse(at('a.txt'), at('deleted.txt')), () => {})
  expect([await launch.take(), await launch.take()]).toEqual([{ type: 'files', files: [], failed: true }, null])
})
