import { EventEmitter } from 'node:events'
import type { AppUpdater, UpdateCheckResult } from 'electron-updater'
import type { Calls } from '../machine.ts'

/** The update client, and beside it the feed that a test plays. */
export function createUpdater(quit: () => void) {
  const events = new EventEmitter()
  const updates = {
    /** What the next check finds: a newer version, a failure or nothing. */
    offer: null as string | Error | null,
    checks: 0,
    feed: undefined as unknown,
    installs: [] as Array<{ silent?: boolean; restart?: boolean }>,
    progress: (percent: number) => void events.emit('download-progress', { percent }),
    finishDownload: () => void events.emit('update-downloaded', { version: updates.offer }),
    failDownload: () => void events.emit('error', new Error('The download failed.')),
  }
  const calls = {
    autoDownload: true,
    autoInstallOnAppQuit: true,
    allowDowngrade: false,
    setFeedURL(feed) {
      updates.feed = feed
    },
    async checkForUpdates() {
      updates.checks++
      events.emit('checking-for-update')
      await new Promise(setImmediate)
      const { offer } = updates
      if (offer instanceof Error) {
        events.emit('error', offer)
        throw offer
      }
      events.emit(offer ? 'update-available' : 'update-not-available', { version: offer })
      return { isUpdateAvailable: Boolean(offer) } as UpdateCheckResult
    },
    quitAndInstall(silent, restart) {
      updates.installs.push({ silent, restart })
      setImmediate(quit)
    },
  } satisfies Calls<AppUpdater>
  return { autoUpdater: Object.assign(events, calls), updates }
}
