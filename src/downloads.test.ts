import { EventEmitter } from 'node:events'
import { join } from 'node:path'
import type { DownloadItem } from 'electron'
import { expect, test, vi } from 'vitest'
import { trackDownload } from './downloads.ts'

function download(name: string) {
  const facts = { total: 0, paused: false, windowClosed: false }
  const item = Object.assign(new EventEmitter(), {
    getFilename: () => name,
    getSavePath: () => '/Descargas/a.pdf',
    getReceivedBytes: () => 25,
    getTotalBytes: () => facts.total,
    isPaused: () => facts.paused,
    setSaveDialogOptions: vi.fn(),
  })
  const window = { isDestroyed: () => facts.windowClosed, setProgressBar: vi.fn() }
  const createNotification = vi.fn()
  trackDownload(item as unknown as DownloadItem, {
    window,
    downloadsFolder: '/Descargas',
    createNotification,
    showInFolder() {},
  })
  return { item, facts, progress: window.setProgressBar, createNotification }
}

test.each([
  ['a:b?.pdf', 'a_b_.pdf'],
  ['..\\..\\Inicio\\run.bat', 'run.bat'],
  ['../x\n.csv', 'x_.csv'],
  [`Sueldos.xlsx${'\u2003\u2800\uffa0'.repeat(9)}.exe`, 'Sueldos.xlsx_.exe'],
])('a download named %j is saved as %s by default', (suggested, proposed) => {
  expect(download(suggested).item.setSaveDialogOptions.mock.lastCall?.[0].defaultPath).toBe(
    join('/Descargas', proposed),
  )
})

test.for(['cancelled', 'interrupted'])(
  'the taskbar shows progress while a download runs and its window is open; one that is %s causes no notification',
  (end) => {
    const { item, facts, progress, createNotification } = download('a.pdf')
    for (const change of [{}, { total: 100 }, { paused: true }, { paused: false, windowClosed: true }]) {
      Object.assign(facts, change)
      item.emit('updated', {}, 'progressing')
    }
    item.emit('done', {}, end)
    expect(progress.mock.calls).toEqual([
      [2, { mode: 'indeterminate' }],
      [0.25, { mode: 'normal' }],
    ])
    expect(createNotification).not.toHaveBeenCalled()
  },
)
