import { mkdirSync } from 'node:fs'
import { dirname, join } from 'node:path'
import manifest from '../../../package.json' with { type: 'json' }
import { type ElectronApi, emitCancellable, type Machine } from '../machine.ts'

/** The program that holds the single-instance lock of each user-data folder. */
const lockHolders = new Map<string, Machine>()

export function createElectronApp(machine: Machine) {
  const { options, system, paths, appEvents } = machine
  const ready = Promise.withResolvers<void>()
  const exited = Promise.withResolvers<number>()
  let isReady = false
  let name = manifest.productName

  paths.set('appData', join(options.home, 'AppData')).set('downloads', join(options.home, 'Downloads'))
  for (const folder of paths.values()) mkdirSync(folder, { recursive: true })
  paths.set('home', options.home).set('exe', process.execPath)
  paths.set('userData', join(options.home, 'AppData', name))

  function getPath(place: string) {
    const path = paths.get(place)
    if (!path) throw new Error(`Failed to get '${place}' path`)
    return path
  }

  function exit(code = 0) {
    machine.quitting = true
    for (const window of [...machine.windows]) window.destroy()
    machine.ended = true
    if (lockHolders.get(getPath('userData')) === machine) lockHolders.delete(getPath('userData'))
    exited.resolve(code)
  }

  function quit() {
    if (machine.quitting) return
    machine.quitting = true
    const mayClose = emitCancellable(appEvents, 'before-quit')
    if (mayClose) for (const window of [...machine.windows]) window.close()
    if (mayClose && machine.windows.length === 0 && emitCancellable(appEvents, 'will-quit')) exit()
    else machine.quitting = false
  }

  const calls = {
    isPackaged: options.packaged ?? false,
    // The pages of the replacement keep the rules of Chromium.
    commandLine: { appendSwitch() {} } as Partial<Electron.CommandLine> as Electron.CommandLine,
    getVersion: () => options.version ?? manifest.version,
    getName: () => name,
    setName(value) {
      name = value
    },
    getAppPath: () => dirname(dirname(dirname(options.main))),
    getPath,
    setPath: (place, path) => void paths.set(place, path),
    isReady: () => isReady,
    whenReady: () => ready.promise,
    quit,
    exit,
    requestSingleInstanceLock() {
      const userData = getPath('userData')
      mkdirSync(userData, { recursive: true })
      const holder = lockHolders.get(userData) ?? machine
      lockHolders.set(userData, holder)
      if (holder !== machine) holder.appEvents.emit('second-instance', {}, [...process.argv], process.cwd())
      return holder === machine
    },
    setAppUserModelId(id) {
      system.appUserModelId = id
    },
    setUserTasks(tasks) {
      system.jumpList = tasks
      return true
    },
    setLoginItemSettings({ openAtLogin = false, args = [] }) {
      system.loginItem = { openAtLogin, args }
    },
    // Windows returns a login item only if the arguments are the same as when it was set.
    getLoginItemSettings: ({ args = [] } = {}) =>
      ({
        openAtLogin: system.loginItem.openAtLogin && String(args) === String(system.loginItem.args),
      }) as Electron.LoginItemSettings,
  } satisfies ElectronApi<Electron.App>

  return {
    app: Object.assign(appEvents, calls),
    exited: exited.promise,
    becomeReady() {
      if (machine.ended) return
      isReady = true
      appEvents.emit('ready', {})
      ready.resolve()
    },
  }
}
