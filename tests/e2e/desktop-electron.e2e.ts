import { execFile } from 'node:child_process'
import { once } from 'node:events'
import { existsSync, readFileSync, realpathSync } from 'node:fs'
import { join } from 'node:path'
import { promisify } from 'node:util'
import { _electron, type ElectronApplication } from 'playwright'
import { expect, onTestFinished, test, vi } from 'vitest'
import { findInstalledElectron } from '#scripts/electron.ts'
import { ROOT } from '#scripts/folders.ts'
import { continuePausedAnswer, createChatDriver } from '#tests/support/chat.ts'
import { watchContentPolicy } from '#tests/support/policyViolations.ts'
import { openPortal } from '#tests/support/portal.ts'
import { STEP_LIMIT_MS } from '#tests/support/timeouts.ts'
import { scratchFolder } from '../../src/scratch-folder.fixture.ts'

// On Windows and macOS, the program would open real windows and use the developer's own data.
const electronPath = process.platform === 'linux' ? process.env.ELECTRON_PATH || findInstalledElectron() : undefined
if (!electronPath) console.log('Skipped: this needs Linux, and an Electron from `npm start` or in ELECTRON_PATH.')

const HEADLESS = ['--ozone-platform=headless', '--ozone-override-screen-size=1440,900']
/** Containers forbid the sandbox and have little shared memory. */
const IN_CONTAINER = ['--no-sandbox', '--disable-dev-shm-usage']

/** Replaces the browser and the dialogs. Returns what the program has opened there, and the button that is clicked. */
function replaceSystem(electron: ElectronApplication, downloadPath: string) {
  return electron.evaluateHandle(({ dialog, session, shell }, path) => {
    const system = { openedAddress: '', question: '', clickedButton: 'Cancelar' }
    shell.openExternal = async (address) => {
      system.openedAddress = address
    }
    function showMessageBoxSync(_window: unknown, { message, buttons = [] }: Electron.MessageBoxSyncOptions) {
      system.question = message
      return buttons.indexOf(system.clickedButton)
    }
    Object.assign(dialog, { showMessageBoxSync })
    session.fromPartition('persist:brivok').on('will-download', (_event, item) => item.setSavePath(path))
    return system
  }, downloadPath)
}

test.skipIf(!electronPath)('the program works on a real Electron, from the sign-in until it is closed', async () => {
  const executablePath = electronPath ?? ''
  const at = scratchFolder({ 'ventas.csv': 'mes;total\nmayo;100' })
  await using browser = await openPortal({ as: 'admin', path: null })
  const args = [...HEADLESS, ...IN_CONTAINER, '--lang=es', ROOT]
  // Some editors set `ELECTRON_RUN_AS_NODE`, which would start plain Node.
  const env = { ...process.env, ELECTRON_RUN_AS_NODE: '', XDG_CONFIG_HOME: at(), BRIVOK_SERVER_URL: browser.origin }
  const electron = await _electron.launch({ executablePath, args, env, timeout: STEP_LIMIT_MS })
  const mainProcess = electron.process()
  onTestFinished(() => void mainProcess.kill('SIGKILL'))
  const ended = once(mainProcess, 'exit')
  electron.context().setDefaultTimeout(STEP_LIMIT_MS)
  // The Electron that `.ci/electron` has installed always starts the program of its own checkout.
  const startedFolder = await electron.evaluate(({ app }) => app.getAppPath())
  expect(realpathSync(join(startedFolder, 'dist'))).toBe(realpathSync(join(ROOT, 'dist')))
  const { policyViolations } = watchContentPolicy(electron.context())
  const system = await replaceSystem(electron, at('copia.csv'))
  const findPage = (address: string) =>
    vi.waitUntil(() => electron.windows().find((page) => page.url().startsWith(address)), STEP_LIMIT_MS)

  const page = await findPage('brivok://app/login')
  const titleBar = await findPage('file:')
  // Unlike `page.evaluate`, this does not count as a user action.
  const copyWithoutClick = `getSelection().selectAllChildren(document.body); document.execCommand('copy')`
  const mayCopy = electron.evaluate(({ webContents }, script) => {
    const portal = webContents.getAllWebContents().find((contents) => contents.getURL().startsWith('brivok:'))
    return portal?.executeJavaScript(script)
  }, copyWithoutClick)
  expect(await mayCopy).toBe(false)
  // A site could cover the portal with a video window.
  expect(await page.evaluate(() => document.pictureInPictureEnabled)).toBe(false)
  await page.evaluate(() => localStorage.setItem('brivok.bienvenida.v2.admin@demo.test', '1'))
  await page.waitForLoadState()
  // If these requests kept their connections after the reload, no other request would reach the server.
  browser.faults.add({ path: '/lento$', times: 6, delayMs: 2 * STEP_LIMIT_MS })
  await page.evaluate(() => void Array.from({ length: 6 }, () => fetch('/api/lento')))
  await Promise.all([page.waitForEvent('load'), titleBar.getByRole('button', { name: 'Recargar' }).click()])
  await page.getByRole('button', { name: 'Iniciar sesión' }).click()
  const openedAddress = async () => (await system.jsonValue()).openedAddress
  await expect.poll(openedAddress).toContain(browser.origin)
  await browser.page.goto(await openedAddress())
  await browser.page.getByRole('button', { name: 'Continuar en BRIVOK' }).click()
  const chat = createChatDriver(page)
  await chat.field.waitFor()

  // While the window is minimized, the user opens a file with the program, which starts it again.
  await electron.evaluate(({ BrowserWindow }) => BrowserWindow.getAllWindows()[0]?.minimize())
  await promisify(execFile)(executablePath, [...args, at('ventas.csv')], { env })
  await page.getByText('ventas.csv').waitFor()
  expect(await electron.evaluate(({ BrowserWindow }) => BrowserWindow.getFocusedWindow()?.isMinimized())).toBe(false)

  await chat.send('demo: espera')
  await chat.waitForText('Empiezo por el stock.')
  await continuePausedAnswer(browser.origin)
  await chat.waitForText('Listo: revisé el stock y las compras.')
  await page.getByRole('button', { name: 'Ver archivos de la conversación: 1' }).click()
  await page.getByRole('complementary', { name: 'Archivos' }).getByRole('button', { name: 'ventas.csv' }).click()
  await page.getByRole('link', { name: 'Descargar' }).click()
  const readDownload = () => existsSync(at('copia.csv')) && readFileSync(at('copia.csv'), 'utf8')
  await expect.poll(readDownload).toBe('mes;total\nmayo;100')

  await page.getByRole('link', { name: 'Facturación' }).click()
  await page.getByRole('button', { name: 'Nuevo comprobante' }).click()
  const price = page.getByLabel('Precio unitario')
  await price.fill('1.000')
  // Wait until the form has re-rendered. No user could close the window before that.
  const mayClose = () => page.evaluate(() => dispatchEvent(new Event('beforeunload', { cancelable: true })))
  await expect.poll(mayClose).toBe(false)
  const closeWindow = () => electron.evaluate(({ BrowserWindow }) => BrowserWindow.getAllWindows()[0]?.close())
  await closeWindow()
  await expect.poll(async () => (await system.jsonValue()).question).toBe('Hay cambios sin guardar.')
  expect([await price.inputValue(), policyViolations]).toEqual(['1.000', []])
  await system.evaluate((answers) => Object.assign(answers, { clickedButton: 'Descartar cambios' }))
  await closeWindow()
  expect(await ended).toEqual([0, null])
})
