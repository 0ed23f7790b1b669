import { createStore, useStore } from '#base/store.ts'
import { withTimeout } from '../api/timing.ts'
import { desktopBridge } from '../desktopBridge.ts'

const CHECK_EVERY_MS = 120_000
const MIN_SPACING_MS = 30_000
const MAX_CHECK_MS = 5000
const ENTRY_SCRIPT = /<script\b[^>]*\btype=["']module["'][^>]*\bsrc=["'](\/assets\/[^"']+)["']/i

const available = createStore(false)
let lastCheck = 0

/**
 * Returns the path of the running entry module. It contains a hash of the content, so it is different for every build.
 */
export function runningModuleScript(): string | undefined {
  return document.querySelector('script[type="module"][src^="/assets/"]')?.getAttribute('src') ?? undefined
}

/** Offers the user a reload. Not while offline: no file can be loaded then, and a reload would end on an error page. */
export function markNewBuildAvailable() {
  if (navigator.onLine) available.set(true)
}

/** Returns the path of the entry module that the server has now. */
async function fetchNewestScriptPath(signal: AbortSignal): Promise<string | undefined> {
  const response = await fetch('/index.html', { cache: 'no-store', headers: { 'cache-control': 'no-cache' }, signal })
  return response.ok ? ENTRY_SCRIPT.exec(await response.text())?.[1] : undefined
}

/** Whether the server has another build. The files of the running build then no longer exist. */
export async function isBuildReplaced(): Promise<boolean> {
  const newest = await withTimeout(fetchNewestScriptPath, null, MAX_CHECK_MS).catch(() => undefined)
  const running = runningModuleScript()
  return Boolean(newest && running && newest !== running)
}

export async function checkForNewBuild() {
  // The desktop program contains the portal's files and has its own updater.
  if (available.get() || !runningModuleScript() || desktopBridge()) return
  if (Date.now() - lastCheck < MIN_SPACING_MS) return
  lastCheck = Date.now()
  if (await isBuildReplaced()) markNewBuildAvailable()
}

export function startNewBuildWatcher() {
  const checkIfVisible = () => document.hidden || void checkForNewBuild()
  setInterval(checkIfVisible, CHECK_EVERY_MS)
  addEventListener('focus', checkIfVisible)
  document.addEventListener('visibilitychange', checkIfVisible)
}

export const useNewBuild = () => ({ available: useStore(available), apply: () => location.reload() })
