import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { existsSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { ROOT } from './folders.ts'

const PACKAGE = join(ROOT, 'node_modules', 'electron')
const PROBE_LIMIT_MS = 3000

/** Returns the path of the Electron that `npm start` has downloaded. */
export function findInstalledElectron(): string | undefined {
  const note = join(PACKAGE, 'path.txt')
  const binary = existsSync(note) ? join(PACKAGE, 'dist', readFileSync(note, 'utf8')) : undefined
  return binary && existsSync(binary) ? binary : undefined
}

/** Checks whether Electron can be downloaded. Behind some firewalls its installer would otherwise wait for minutes. */
function isDownloadHostReachable(): Promise<boolean> {
  const host = process.env.ELECTRON_MIRROR ?? process.env.npm_config_electron_mirror ?? 'https://github.com'
  return fetch(host, { method: 'HEAD', signal: AbortSignal.timeout(PROBE_LIMIT_MS) }).then(Boolean, () => false)
}

async function ensureElectron(): Promise<string | undefined> {
  if (!findInstalledElectron() && (await isDownloadHostReachable())) {
    console.log('Downloading Electron, this once. On a slow line it takes a while…')
    await once(spawn(process.execPath, [join(PACKAGE, 'install.js')], { stdio: 'inherit' }), 'exit')
  }
  return findInstalledElectron()
}

/** Runs the desktop program until the user quits it. Resolves to the reason if it cannot run here. */
export async function runDesktopProgram(serverUrl: string): Promise<string | undefined> {
  // The terminal of an editor that is built on Electron sets `ELECTRON_RUN_AS_NODE`, which would start plain Node.
  const { ELECTRON_RUN_AS_NODE: _, ...env } = process.env
  if (process.platform === 'linux' && !env.DISPLAY && !env.WAYLAND_DISPLAY)
    return 'There is no screen for the desktop program'
  const binary = await ensureElectron()
  if (!binary) return 'Electron cannot be downloaded here'
  const program = spawn(binary, [ROOT], { stdio: 'inherit', env: { ...env, BRIVOK_SERVER_URL: serverUrl } })
  const [exitCode] = await once(program, 'exit').catch(() => [])
  return exitCode === 0 ? undefined : 'The desktop program did not run'
}
