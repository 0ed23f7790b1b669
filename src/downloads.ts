import { basename, join } from 'node:path'
import type { BrowserWindow, DownloadItem, Notification, NotificationConstructorOptions } from 'electron'
import { removeEmptyLines } from '#base/text.ts'
import { PRODUCT_NAME } from './policy.ts'

// `setProgressBar` takes a fraction or one of these values.
const NO_PROGRESS = -1
const UNKNOWN_PROGRESS = 2

type Options = {
  window: Pick<BrowserWindow, 'isDestroyed' | 'setProgressBar'> | undefined
  downloadsFolder: string
  createNotification(options: NotificationConstructorOptions): Notification
  showInFolder(path: string): void
}

/**
 * The notifications that the user can click. This reference keeps them from being garbage-collected, after which they
 * would ignore the click.
 */
const awaitingClick = new Set<Notification>()

export function progressFraction(received: number, total: number): number | null {
  return total > 0 && received >= 0 ? Math.min(1, received / total) : null
}

/**
 * Removes folders and forbidden characters from a file name that comes from the server or from a page. A wide gap could
 * push the ending ".exe" out of sight. It becomes a line break, and then "_".
 */
function sanitizeFileName(suggested: string): string {
  const name = removeEmptyLines(suggested.replace(/^.*[\\/]/s, ''))
  // biome-ignore lint/suspicious/noControlCharactersInRegex: Windows forbids exactly these in a name
  return name.replace(/[<>:"|?*\u0000-\u001f]/g, '_')
}

function notifySaved(path: string, { createNotification, showInFolder }: Options) {
  const notification = createNotification({ title: PRODUCT_NAME, body: `Listo: ${basename(path)}` })
  awaitingClick.add(notification)
  notification.once('click', () => {
    awaitingClick.delete(notification)
    showInFolder(path)
  })
  notification.show()
}

/** Asks where to save the file, shows the progress on the taskbar, and notifies the user when it is saved. */
export function trackDownload(item: DownloadItem, options: Options) {
  const { window, downloadsFolder } = options
  function showProgress(...progress: Parameters<BrowserWindow['setProgressBar']>) {
    if (window && !window.isDestroyed()) window.setProgressBar(...progress)
  }

  item.setSaveDialogOptions({
    title: 'Guardar archivo de BRIVOK AI',
    defaultPath: join(downloadsFolder, sanitizeFileName(item.getFilename())),
  })
  item.on('updated', (_event, state) => {
    if (state !== 'progressing' || item.isPaused()) return
    const fraction = progressFraction(item.getReceivedBytes(), item.getTotalBytes())
    showProgress(fraction ?? UNKNOWN_PROGRESS, { mode: fraction === null ? 'indeterminate' : 'normal' })
  })
  item.once('done', (_event, state) => {
    showProgress(NO_PROGRESS)
    if (state === 'completed' && item.getSavePath()) notifySaved(item.getSavePath(), options)
  })
}
