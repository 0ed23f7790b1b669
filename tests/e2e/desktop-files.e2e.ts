import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { beforeAll, expect, test } from 'vitest'
import type { DesktopBridge } from '#core/desktopBridge.ts'
import { openDesktop, type Program } from '#tests/support/desktop.ts'
import { scratchFolder } from '../../src/scratch-folder.fixture.ts'

declare const brivokDesktop: DesktopBridge

const attachment = () => new Response('a;b', { headers: { 'content-disposition': 'attachment; filename=a.csv' } })

// Starting the program takes longer than any of these tests, and each leaves it as it was.
let program: Program
beforeAll(async () => {
  program = await openDesktop({ sites: { 'https://login.live.com': attachment } })
  return () => program[Symbol.asyncDispose]()
})

test('only one file dialog can be open, and it returns contents, never paths', async () => {
  const at = scratchFolder({ 'saldo.csv': 'a;b' })
  const { page, desktop } = program
  const pick = () => page.evaluate(() => brivokDesktop.pickFiles().catch((error) => error.message))

  const picked = pick()
  const dialog = await desktop.dialogs.open()
  expect(await pick()).toBe('Acceso no permitido.')
  dialog.choose(at('saldo.csv'))
  expect(await picked).toEqual([{ name: 'saldo.csv', base64: btoa('a;b') }])

  const failed = pick()
  const nextDialog = await desktop.dialogs.open()
  expect(nextDialog.defaultPath).toBe(at())
  nextDialog.choose(at('saldo.csv'), at('missing.csv'))
  expect(await failed).toMatch(/^No pudimos leer los archivos elegidos\./)

  const tooMany = pick()
  ;(await desktop.dialogs.open()).choose(...Array(201).fill(at('saldo.csv')))
  expect(await tooMany).toBe('Podés adjuntar hasta 200 archivos por mensaje. Elegiste 201.')

  const cancelled = pick()
  ;(await desktop.dialogs.open()).cancel()
  expect(await cancelled).toEqual([])
})

test('only a real drop lets the page read a folder, and only once', async () => {
  const at = scratchFolder({ 'mayo/a.txt': 'a', 'junio/b.txt': 'b', 'loose.txt': 'c' })
  const { page, drop } = program
  const readDroppedFolders = () =>
    page.evaluate(async () => (await brivokDesktop.readDroppedFolders()).map(({ name }) => name))
  // The portal blocks drops that no element of the page has accepted.
  await page.evaluate(() => {
    for (const type of ['dragover', 'drop']) document.addEventListener(type, (event) => event.preventDefault())
  })

  await drop([at('mayo')])
  await drop([at('junio'), at('loose.txt')])
  // A simulated drop must not withdraw the access to the folder.
  await page.evaluate(() => dispatchEvent(new DragEvent('drop', { dataTransfer: new DataTransfer() })))
  expect([await readDroppedFolders(), await readDroppedFolders()]).toEqual([['b.txt'], []])
})

test('a download asks where to save the file, shows its progress, and ends with a notification', async () => {
  await program.addSession('admin')
  const { page, desktop, window } = program
  await page.evaluate(() =>
    Object.assign(document.createElement('a'), { href: '/api/auth/me', download: 'cuenta.json' }).click(),
  )
  const dialog = await desktop.dialogs.save()
  expect(dialog.defaultPath).toBe(join(desktop.home, 'Downloads', 'cuenta.json'))
  const saved = join(desktop.home, 'mi cuenta.json')
  dialog.choose(saved)

  const { notifications, shownInFolder } = desktop.system
  await expect.poll(() => notifications.map(({ body }) => body)).toEqual(['Listo: mi cuenta.json'])
  expect(readFileSync(saved, 'utf8')).toContain('admin@demo.test')
  expect([window.decorations.progress, program.url()]).toEqual([[2, 1, -1], 'brivok://app/login'])
  notifications[0]?.emit('click')
  expect(shownInFolder).toEqual([saved])

  // A file that was opened in a new window must not leave an empty window behind.
  await page.evaluate('void open("https://login.live.com/a.csv")')
  const second = await desktop.dialogs.save()
  expect(desktop.windows).toHaveLength(2)
  second.cancel()
  await expect.poll(() => desktop.windows.length).toBe(1)
  expect(notifications).toHaveLength(1)
  window.focus()
})

test('if the server rejects a document, its message is shown; a file that looks like an error response opens', async () => {
  const { page, desktop, server } = program
  server.faults.add({ path: '/registro.json$', status: 200, error: 'Sin papel' })
  await page.evaluate('void open("/api/files/registro.json")')
  const file = await desktop.window(1)
  await file.page.getByText('Sin papel').waitFor()

  // The page opens nothing while the user is in another window of the program.
  await expect.poll(() => file.window.isFocused()).toBe(true)
  file.window.blur()
  server.faults.add({ path: '/pdf$', status: 500, error: 'No pudimos armar el PDF.' })
  await page.evaluate('void open("/api/invoicing/invoices/a/pdf")')
  const refusal = await desktop.dialogs.messageBox()
  expect(refusal.message).toBe('No pudimos armar el PDF.')
  await expect.poll(() => desktop.windows.length).toBe(2)
  refusal.dismiss()
  file.window.close()
  await expect.poll(() => desktop.windows.length).toBe(1)
  program.window.focus()
})

test('the taskbar shows answers that came while the user was in another program, until they return', async () => {
  const { page, window } = program
  const setPendingCount = (pending: number) =>
    page.evaluate((count) => brivokDesktop.attention({ pending: count }), pending)
  const taskbarState = () => [window.decorations.overlay?.description, window.decorations.flashing]
  await expect.poll(window.isFocused).toBe(true)
  await setPendingCount(1)
  expect(taskbarState()).toEqual([undefined, false])

  window.blur()
  await setPendingCount(2)
  for (const count of [100, 2.5, -1]) await expect(setPendingCount(count)).rejects.toThrow('Aviso no válido.')
  expect(taskbarState()).toEqual(['2 respuestas listas', true])
  const dot = window.decorations.overlay?.icon.toBitmap()
  const colorAt = (x: number) => dot?.toString('hex', (16 * 32 + x) * 4, (16 * 32 + x + 1) * 4)
  expect([0, 2, 16].map(colorAt)).toEqual(['00000000', 'ffffffff', '2626dcff'])

  window.focus()
  expect(taskbarState()).toEqual([undefined, false])
})
