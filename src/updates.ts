import type { EventEmitter } from 'node:events'
import { asNumber, clamp } from '#base/values.ts'
import type { UpdateState } from '#core/desktopBridge.ts'
import type { UpdateHistory } from './update-history.ts'

const FIRST_CHECK_MS = 1000
const CHECK_EVERY_MS = 60_000
const MIN_PAUSE_MS = 15_000
/** The pause after an installer was rejected. It would be rejected again, and each attempt downloads all of it. */
const PAUSE_AFTER_REJECTION_MS = 6 * 60 * 60_000

type Emitter = Pick<EventEmitter, 'on' | 'removeListener'>

type UpdateClient = Emitter & {
  checkForUpdates(): Promise<{ downloadPromise?: Promise<unknown> | null } | null>
}

type Options = {
  /** Absent if the program does not update itself. */
  client: UpdateClient | undefined
  app: Emitter & { quit(): void }
  powerMonitor: Emitter
  history: UpdateHistory
  onState(state: UpdateState): void
}

/** Turns the events of the update client into the state that the portal shows. */
export function configureUpdates({ client, app, powerMonitor, history, onState }: Options) {
  let state: UpdateState = { phase: 'idle', progress: 0, notice: null, afterUpdate: history.pending }
  /** The running check. `interactive` is true if the user has asked for a check, even after this one started. */
  let running: { interactive: boolean } | undefined
  /** The earliest time of the next automatic check. */
  let dueAt = 0
  let disposed = false
  const removeListeners: Array<() => void> = []

  function publish(change: Partial<UpdateState>) {
    if (disposed) return
    state = { ...state, ...change }
    onState({ ...state })
  }

  const noticeIfInteractive = (notice: UpdateState['notice']) => (running?.interactive ? notice : null)

  async function check(manual = false) {
    const { phase } = state
    if (!client || disposed || phase === 'installing') return
    if (phase === 'ready' || phase === 'downloading') return manual ? publish({ notice: phase }) : undefined
    if (running) {
      running.interactive ||= manual
      return manual ? publish({ notice: 'checking' }) : undefined
    }
    running = { interactive: manual }
    dueAt = Date.now() + MIN_PAUSE_MS
    publish({ phase: 'checking', progress: 0, notice: noticeIfInteractive('checking') })
    try {
      const found = await client.checkForUpdates()
      // Ignore the error here, because a failed download also emits an `error` event.
      found?.downloadPromise?.catch(() => {})
    } catch {
      publish({ phase: 'error', notice: noticeIfInteractive('error') })
    } finally {
      running = undefined
    }
  }

  function checkIfDue() {
    if (Date.now() >= dueAt) void check()
  }

  function listen(emitter: Emitter, event: string, listener: (details: { percent?: number; code?: string }) => void) {
    emitter.on(event, listener)
    removeListeners.push(() => emitter.removeListener(event, listener))
  }

  if (client) {
    listen(client, 'update-available', () =>
      publish({ phase: 'downloading', progress: 0, notice: noticeIfInteractive('downloading') ?? state.notice }),
    )
    listen(client, 'download-progress', ({ percent }) =>
      publish({ phase: 'downloading', progress: clamp(asNumber(percent) ?? 0, 0, 100) }),
    )
    listen(client, 'update-downloaded', () => publish({ phase: 'ready', progress: 100, notice: 'ready' }))
    listen(client, 'update-not-available', () =>
      publish({ phase: 'idle', progress: 0, notice: noticeIfInteractive('current') }),
    )
    listen(client, 'error', ({ code = '' }) => {
      if (/CHECKSUM_MISMATCH|INVALID_SIGNATURE/.test(code)) dueAt = Date.now() + PAUSE_AFTER_REJECTION_MS
      publish({ phase: 'error', notice: state.notice ? 'error' : noticeIfInteractive('error') })
    })
    listen(app, 'browser-window-focus', checkIfDue)
    listen(powerMonitor, 'resume', checkIfDue)
    const first = setTimeout(checkIfDue, FIRST_CHECK_MS).unref()
    const regular = setInterval(checkIfDue, CHECK_EVERY_MS).unref()
    removeListeners.push(
      () => clearTimeout(first),
      () => clearInterval(regular),
    )
  }

  return {
    check,
    state: () => ({ ...state }),
    dismiss: () => publish({ notice: null }),

    /** Quits the program. The installer starts after that. */
    install() {
      if (!client || disposed || state.phase !== 'ready') throw new Error('La actualización todavía no está lista.')
      publish({ phase: 'installing', notice: 'installing' })
      app.quit()
    },

    /** Called if the user keeps the program open because of unsaved changes. */
    postpone() {
      if (state.phase === 'installing') publish({ phase: 'ready', notice: 'ready' })
    },

    async acknowledge() {
      await history.acknowledge()
      publish({ afterUpdate: false })
    },

    dispose() {
      disposed = true
      for (const cleanUp of removeListeners) cleanUp()
    },
  }
}
