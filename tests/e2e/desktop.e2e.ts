import { expect, test } from 'vitest'
import type { DesktopBridge } from '#core/desktopBridge.ts'
import { PUBLIC_PATHS, SIGNED_IN_PATHS } from '#core/routePaths.ts'
import { startDesktop } from '#tests/desktop-runtime/start-desktop.ts'
import { openDesktop } from '#tests/support/desktop.ts'
import { openPortal } from '#tests/support/portal.ts'

declare const brivokDesktop: DesktopBridge

test('a user signs in through the browser, and finds the session and the window again next time', async () => {
  await using browser = await openPortal({ as: 'admin', path: null })
  const env = { BRIVOK_SERVER_URL: browser.origin }
  await using desktop = await startDesktop({ env })
  const { page, window, url } = await desktop.window()
  await page.getByRole('button', { name: 'Iniciar sesión' }).click()
  const code = await page.getByText(/^[0-9A-F]{3}.?[0-9A-F]{3}$/).innerText()

  await expect.poll(() => desktop.system.openedAddresses).toHaveLength(1)
  window.minimize()
  await browser.page.goto(desktop.system.openedAddresses[0] ?? '')
  await browser.page.getByText(code).waitFor()
  await browser.page.getByRole('button', { name: 'Continuar en BRIVOK' }).click()
  await expect.poll(() => [url(), window.isFocused()]).toEqual(['brivok://app/', true])

  const whoAmI = async () => (await (await fetch('/api/auth/me')).json()).username
  expect(await page.evaluate(whoAmI)).toBe('admin@demo.test')
  // The browser's own store would show even a cookie that scripts cannot read.
  expect(await page.context().cookies()).toEqual([])

  const place = { x: 40, y: 30, width: 1000, height: 700 }
  window.setBounds(place)
  window.maximize()
  window.close()
  expect(await desktop.ended).toBe(0)

  await using again = await startDesktop({ env, home: desktop.home })
  const reopened = await again.window()
  expect([reopened.window.getNormalBounds(), reopened.window.isMaximized()]).toEqual([place, true])
  await expect.poll(reopened.url).toBe('brivok://app/')
  expect(await reopened.page.evaluate(whoAmI)).toBe('admin@demo.test')
  expect([...desktop.pageErrors, ...again.pageErrors]).toEqual([])
})

test('the bar goes back, forward and reloads on every route; the keys do not', async () => {
  await using program = await openDesktop()
  const { page, chrome, url, press } = program
  const button = (name: string) => chrome.getByRole('button', { name })
  const reload = () => Promise.all([page.waitForEvent('load'), button('Recargar').click()])
  expect([await button('Atrás').isDisabled(), await button('Adelante').isDisabled()]).toEqual([true, true])
  expect([await press('F5'), await press('Control+Shift+r'), await press('Alt+r')]).toEqual([false, false, true])

  await program.contents.loadURL('brivok://app/forgot-password')
  await button('Atrás').click()
  await expect.poll(url).toBe('brivok://app/login')
  await button('Adelante').click()
  await expect.poll(url).toBe('brivok://app/forgot-password')

  await program.signIn('admin')
  await page.evaluate(() => history.pushState(null, '', '/bancos/cuentas'))
  await expect.poll(url).toBe('brivok://app/bancos/cuentas')
  await reload()
  await page.getByRole('main').waitFor()

  const paths = [...PUBLIC_PATHS, ...SIGNED_IN_PATHS].map((route) => route.replace(/:\w+/, 'a-7'))
  const pages = await page.evaluate((all) => Promise.all(all.map(async (path) => (await fetch(path)).text())), paths)
  expect(paths.filter((_, index) => !pages[index]?.includes(`content="${program.server.origin}"`))).toEqual([])
})

test('the window follows the theme, its size, the focus and the menu', async () => {
  await using program = await openDesktop()
  const { page, chrome, window, contents, desktop } = program
  await expect(page.evaluate('brivokDesktop.appearance("blue")')).rejects.toThrow(/: Error: Tema no disponible\.\n/)
  await page.evaluate(() => brivokDesktop.appearance('dark'))
  expect(window.outside).toMatchObject({ background: '#17191f', captionButtons: { color: '#1c1d25' } })
  await expect.poll(() => chrome.evaluate('getComputedStyle(document.body).backgroundColor')).toBe('rgb(28, 29, 37)')

  window.setBounds({ width: 900, height: 640 })
  expect(window.contentView.children[0]?.getBounds()).toEqual({ x: 0, y: 48, width: 900, height: 592 })

  await chrome.getByRole('button', { name: 'Opciones de BRIVOK AI' }).click()
  await expect.poll(() => desktop.electron.Menu.getApplicationMenu()?.poppedOver.includes(window)).toBe(true)
  for (let times = 0; times < 8; times += 1) desktop.clickMenu('Acercar')
  expect([contents.getZoomLevel(), window.webContents.getZoomLevel()]).toEqual([3, 0])
  const packagedOnly = ['Abrir al iniciar Windows', 'Buscar actualizaciones'].map(
    (label) => desktop.menuEntry(label).enabled,
  )
  expect([packagedOnly, desktop.system.jumpList]).toEqual([[false, false], []])

  window.minimize()
  await expect.poll(() => chrome.getAttribute('header', 'data-focused')).toBe('false')
  await desktop.startSecond()
  expect([desktop.windows.length, window.isMinimized(), window.isFocused()]).toEqual([1, false, true])
})

test('a page that keeps crashing is reloaded a few times, and then the user is asked', async () => {
  await using program = await openDesktop()
  const { page, desktop, crash } = program
  for (let times = 0; times < 3; times += 1) await Promise.all([page.waitForEvent('load'), crash()])
  expect(desktop.dialogs.unseen).toHaveLength(0)
  crash()
  await Promise.all([page.waitForEvent('load'), (await desktop.dialogs.messageBox()).press('Volver a intentar')])

  program.contents.loadURL('https://login.live.com/').catch(() => {})
  const failure = await desktop.dialogs.messageBox()
  expect(failure.message).toBe('No pudimos abrir BRIVOK AI.')
  failure.press('Cerrar')
  expect(await desktop.ended).toBe(0)
})

test('a wrong setting stops the program with a sentence that names it', async () => {
  await using desktop = await startDesktop({ env: { BRIVOK_SERVER_URL: 'http://brivok.test' } })
  expect((await desktop.dialogs.messageBox()).message).toContain('SERVER_URL')
  expect(await desktop.ended).toBe(1)
})
