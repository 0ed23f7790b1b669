import { EventEmitter } from 'node:events'
import { readFileSync } from 'node:fs'
import type { BrowserWindow } from 'electron'
import { expect, onTestFinished, test, vi } from 'vitest'
import { scratchFolder } from './scratch-folder.fixture.ts'
import { loadState, resolveBounds, trackWindowState } from './window-state.ts'

const PRIMARY = { x: 0, y: 0, width: 1920, height: 1040 }
const LAPTOP = { x: -1366, y: 0, width: 1366, height: 728 }
const size = { width: 1400, height: 900 }

test.each([
  ['where it was', { x: 100, y: 50, ...size, maximized: true }, [100, 50, 1400, 900, true]],
  ['half off the screen', { x: 1620, y: 840, ...size }, [1620, 840, 1400, 900, false]],
  ['reduced to the display that shows most of it', { x: -1200, y: 0, ...size }, [-1200, 0, 1366, 728, false]],
  [
    'centered if too little of it would be visible',
    { x: 1800, y: 0, ...size, maximized: true },
    [260, 70, 1400, 900, true],
  ],
  [
    'centered and reduced if no position is stored',
    { x: '5', y: 0, width: 1280.6, height: 3000 },
    [320, 0, 1281, 1040, false],
  ],
  [
    'with the default size if the stored one is too small',
    { x: 0, y: 0, width: 700, height: 900, maximized: true },
    [320, 80, 1280, 880, false],
  ],
  ['with the default size if nothing is stored', undefined, [320, 80, 1280, 880, false]],
])('the window opens %s', (_, saved, expected) => {
  const { bounds, maximized } = resolveBounds(saved, [PRIMARY, LAPTOP], PRIMARY)
  expect([bounds.x, bounds.y, bounds.width, bounds.height, maximized]).toEqual(expected)
})

test('the position is saved after the last move and when closing, but not while the window is minimized', () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const file = scratchFolder({ 'state.json': 'not JSON' })('state.json')
  const now = { x: 1, minimized: false }
  const window = Object.assign(new EventEmitter(), {
    isDestroyed: () => false,
    isFullScreen: () => false,
    isMaximized: () => false,
    isMinimized: () => now.minimized,
    getNormalBounds: () => ({ ...size, x: now.x, y: 2 }),
  })
  trackWindowState(window as unknown as BrowserWindow, file)

  for (const event of ['move', 'resize']) {
    window.emit(event)
    vi.advanceTimersByTime(399)
  }
  expect(loadState(file)).toBeUndefined()
  vi.advanceTimersByTime(1)
  expect(readFileSync(file, 'utf8')).toBe('{"x":1,"y":2,"width":1400,"height":900,"maximized":false}')

  now.x = 30
  window.emit('close')
  Object.assign(now, { x: -32000, minimized: true })
  window.emit('close')
  expect(loadState(file)?.x).toBe(30)
})
