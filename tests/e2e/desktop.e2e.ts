import { expect, test } from 'vitest'
import type { DesktopBridge } from '#core/desktopBridge.ts'
import { PUBLIC_PATHS, SIGNED_IN_PATHS } from '#core/routePaths.ts'
import { openDesktop } from '#tests/support/desktop.ts'

declare const brivokDesktop: DesktopBridge

test('the title bar goes back, forward and reloads on every route; no key reloads the page', async () => {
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
  await expect.poll(() => button('Atrás').isEnabled()).toBe(true)
  expect(await press('Alt+ArrowLeft')).toBe(false)
  await expect.poll(url).toBe('brivok://app/login')
  await expect.poll(() => button('Adelante').isEnabled()).toBe(true)
  program.window.emit('app-command', {}, 'browser-forward')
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

test("the title bar and the menu follow the theme, the window's size and the focus", async () => {
  await using program = await openDesktop()
  const { page, chrome, window, contents, desktop, press } = program
  await expect(page.evaluate('brivokDesktop.appearance("blue")')).rejects.toThrow(/: Error: Tema no disponible\.\n/)
  await page.evaluate(() => brivokDesktop.appearance('dark'))
  expect(window.decorations).toMatchObject({ background: '#17191f', captionButtons: { color: '#1c1d25' } })
  expect(window.contentView.children[0]?.background).toBe('#17191f')
  await expect.poll(() => chrome.evaluate('getComputedStyle(document.body).backgroundColor')).toBe('rgb(28, 29, 37)')

  window.setBounds({ width: 900, height: 640 })
  expect(window.contentView.children[0]?.getBounds()).toEqual({ x: 0, y: 48, width: 900, height: 592 })

  await chrome.getByRole('button', { name: 'Opciones de BRIVOK AI' }).click()
  await expect.poll(() => desktop.electron.Menu.getApplicationMenu()?.poppedOver).toEqual([window])
  await press('F10')
  expect(desktop.electron.Menu.getApplicationMenu()?.poppedOver).toEqual([window, window])
  for (let times = 0; times < 8; times += 1) desktop.clickMenu('Acercar')
  expect([contents.getZoomLevel(), window.webContents.getZoomLevel()]).toEqual([3, 0])
  contents.emit('zoom-changed', {}, 'out')
  expect(contents.getZoomLevel()).toBe(2.5)
  await page.evaluate('print = () => { document.title = "En papel" }')
  desktop.clickMenu('Imprimir')
  await expect.poll(() => page.title()).toBe('En papel')
  const packagedOnly = ['Abrir al iniciar Windows', 'Buscar actualizaciones'].map(
    (label) => desktop.menuEntry(label).enabled,
  )
  expect([packagedOnly, desktop.system.jumpList]).toEqual([[false, false], []])

  window.minimize()
  await expect.poll(() => chrome.getAttribute('header', 'data-focused')).toBe('false')
  await desktop.startSecond()
  expect([desktop.windows.length, window.isMinimized(), window.isFocused()]).toEqual([1, false, true])

  await page.evaluate('void open("/forgot-password")')
  await desktop.window(1)
  window.close()
  await expect.poll(() => desktop.windows.length).toBe(1)
  await desktop.startSecond()
  expect((await desktop.window(1)).url()).toBe('brivok://app/login')
})

test('the context menu fits the element that was clicked', async () => {
  await using program = await openDesktop()
  const { contents, desktop } = program
  const nothing = { x: 10, y: 20, linkURL: '', selectionText: '', misspelledWord: '', dictionarySuggestions: [] }
  function menuLabelsFor(clicked: object) {
    contents.emit('context-menu', {}, { ...nothing, editFlags: {}, ...clicked })
    return desktop.system.openMenu.flatMap(({ label, enabled }) => (label && enabled !== false ? [label] : []))
  }

  const typed = { isEditable: true, editFlags: { canCut: false, canCopy: false, canPaste: true, canSelectAll: true } }
  const misspelt = { misspelledWord: 'fatura', dictionarySuggestions: ['factura'] }
  const spelling = ['factura', 'Agregar al diccionario']
  expect(menuLabelsFor({ ...typed, ...misspelt })).toEqual([...spelling, 'Pegar', 'Seleccionar todo', 'Inspeccionar'])
  expect(menuLabelsFor({ selectionText: 'CUIT', editFlags: { canCopy: true } })).toEqual(['Copiar', 'Inspeccionar'])
  expect(menuLabelsFor({ linkURL: 'brivok://app/stock' })).toEqual(['Inspeccionar'])
  expect(menuLabelsFor({ linkURL: 'https://brivok.test/a' })).toEqual(['Copiar enlace', 'Inspeccionar'])
  desktop.system.openMenu[0]?.click?.({} as never, undefined, {})
  expect(desktop.system.clipboard).toBe('https://brivok.test/a')
})

test('a crashed page or title bar is reloaded, and a dialog asks the user if the page keeps crashing', async () => {
  await using program = await openDesktop()
  const { page, chrome, window, desktop, crash } = program
  for (let times = 0; times < 2; times += 1)
    await Promise.all([chrome.waitForEvent('load'), window.webContents.emit('render-process-gone')])
  for (let times = 0; times < 3; times += 1) await Promise.all([page.waitForEvent('load'), crash()])
  expect(desktop.dialogs.unhandled).toHaveLength(0)
  crash()
  await Promise.all([page.waitForEvent('load'), (await desktop.dialogs.messageBox()).press('Volver a intentar')])

  program.contents.loadURL('https://login.live.com/').catch(() => {})
  const failure = await desktop.dialogs.messageBox()
  expect(failure.message).toBe('No pudimos abrir BRIVOK AI.')
  failure.press('Cerrar')
  expect(await desktop.ended).toBe(0)
})
