import { mkdtempSync, rmSync } from 'node:fs'
import { createRequire } from 'node:module'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { setTimeout as pause } from 'node:timers/promises'
import { ROOT } from '#scripts/folders.ts'
import { STEP_LIMIT_MS } from '#tests/support/timeouts.ts'
import { createElectronApp } from './electron/app.ts'
import { clickMenuEntry } from './electron/menu.ts'
import { createElectronModule } from './electron/module.ts'
import type { WebContents } from './electron/web-contents.ts'
import type { Substitutes } from './load-main.ts'
import { createMachine, emitCancellable, type MachineOptions } from './machine.ts'
import { createWindowDriver } from './window-driver.ts'

// Use `require` for this module. The test runner would replace its `import()`, which must use Node's own loader.
const { loadMain }: typeof import('./load-main.ts') = createRequire(import.meta.url)('./load-main.ts')

export type DesktopOptions = Partial<MachineOptions> & {
  args?: string[]
  env?: Record<string, string>
  /** Other modules to replace for the program only, such as `node:dns/promises`. */
  substitutes?: Substitutes
}

/** Gives this process the program's command line and environment. Returns a function that restores them. */
function setCommandLineAndEnvironment({ args = [], env = {}, packaged, home }: DesktopOptions) {
  const before = { argv: process.argv, env: process.env, defaultApp: process.defaultApp, resourcesPath: undefined }
  const argv = [process.execPath, ...(packaged ? [] : ['.']), ...args]
  const defaultApp = packaged ? undefined : true
  Object.assign(process, { argv, env: { ...process.env, ...env }, defaultApp, resourcesPath: home })
  return () => void Object.assign(process, before)
}

async function startProgram(options: DesktopOptions & MachineOptions) {
  const machine = createMachine(options)
  const { app, exited, becomeReady } = createElectronApp(machine)
  const electron = createElectronModule(machine, app)
  const restoreProcess = setCommandLineAndEnvironment(options)
  let keepsStorage = true
  const ended = exited.then(async (code) => {
    restoreProcess()
    if (keepsStorage) await Promise.all([...machine.sessions.values()].map((session) => session.save()))
    await machine.closeBrowser()
    return code
  })
  async function kill() {
    keepsStorage = false
    app.quit()
    app.exit()
    await ended
  }
  try {
    await loadMain(options.main, { electron, ...options.substitutes })
  } catch (error) {
    await kill()
    throw error
  }
  becomeReady()
  return { machine, electron, ended, kill }
}

/** Runs the main bundle in this process, one program at a time: `await using desktop = await startDesktop(…)`. */
export async function startDesktop(given: DesktopOptions = {}) {
  const home = given.home ?? mkdtempSync(join(tmpdir(), 'brivok-desktop-'))
  const options = { main: join(ROOT, 'dist', 'desktop', 'main.js'), ...given, home }
  const { machine, electron, ended, kill } = await startProgram(options)

  function menuEntry(label: string) {
    const entry = machine.menu?.entries.find((known) => known.label === label)
    if (!entry) throw new Error(`The menu has no entry "${label}".`)
    return entry
  }

  return {
    home,
    electron,
    /** Resolves to the exit code when the program has ended and saved its storage. */
    ended,
    windows: machine.windows,
    system: machine.system,
    dialogs: machine.dialogQueue.dialogs,
    pageErrors: machine.pageErrors,
    menuEntry,
    clickMenu: (label: string) => clickMenuEntry(menuEntry(label), machine.focused, electron.app.quit),

    /** Simulates a host (`name:port`) that requests a client certificate. Resolves to whether it receives one. */
    askForCertificate(host: string, asker: WebContents | null) {
      return new Promise<boolean>((resolve) => {
        const choose = (certificate?: object) => resolve(Boolean(certificate))
        if (emitCancellable(machine.appEvents, 'select-client-certificate', {}, asker, host, [{}], choose))
          resolve(true)
      })
    },

    /** Waits until the window with this index shows a page. If a window is closing, waits until it has closed. */
    async window(index = 0) {
      for (const deadline = Date.now() + STEP_LIMIT_MS; Date.now() < deadline && !machine.ended; await pause(10)) {
        const window = machine.windows[index]
        const contents = (window?.contentView.children[0] ?? window)?.webContents
        if (window && contents?.getURL() && !contents.pageState.closing) return createWindowDriver(window)
      }
      const openDialogs = JSON.stringify(machine.dialogQueue.dialogs.unhandled.map(({ options }) => options))
      throw new Error(`Window ${index} did not open. Open dialogs: ${openDialogs}`)
    },

    /** Starts the program again for the same user, and waits until that second start has quit. */
    async startSecond(args: string[] = []) {
      const second = await startProgram({ ...options, args })
      if (second.machine.ended) return second.ended
      await second.kill()
      throw new Error('The second start did not quit.')
    },

    quit() {
      electron.app.quit()
      return ended
    },

    async [Symbol.asyncDispose]() {
      await kill()
      if (!given.home) rmSync(home, { recursive: true, force: true })
    },
  }
}
