/*
 * Tests how the assistant uses a person's computer through the desktop program, within the sites
 * and documents that the person granted. The first test queues tasks on the demonstration server,
 * the program fetches and performs them, and the test checks both the reported outcome and what
 * really happened in the windows, on the fake site and on disk. It is one long sequence: the
 * grant, the site's window and its page carry over from step to step. The second test sends a very
 * large workbook straight to the built office worker, so the desktop program must have been built.
 */
import { globSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { strFromU8, unzipSync, zipSync } from 'fflate'
import { PNG } from 'pngjs'
import { expect, onTestFinished, test, vi } from 'vitest'
import { asRecord, asText } from '#base/values.ts'
import type { DesktopBridge } from '#core/desktopBridge.ts'
import { computerGrantsOf, queueComputerTask } from '#demo/areas/computer.ts'
import { BUILT_DESKTOP, ROOT } from '#scripts/folders.ts'
import { openDesktop } from '#tests/support/desktop.ts'
import { startFakeSite } from '#tests/support/fakeSite.ts'
import { STEP_LIMIT_MS } from '#tests/support/timeouts.ts'
import { runOfficeInWorker } from '../../src/office-files/in-worker.ts'
import { scratchFolder } from '../../src/scratch-folder.fixture.ts'

declare const brivokDesktop: DesktopBridge

/**
 * Refused and failed tasks share this answer, so the assistant cannot tell from it why a task was
 * not done. The checks below therefore also look at the page, the requests or the files.
 */
const FAILED = { error: 'No pudimos completar la acción. Revisá el archivo, el sitio y que la app siga abierta.' }
const DONE = { resultado: { hecho: true } }
const control = (index: number) => `[data-brivok-control="${index}"]`

/**
 * The pages of the fake site. The start page holds an image and a link on hosts that are not
 * granted, and `/salida` leads by script to `/desvio`, whose entry is an address on such a host.
 */
const PAGES = {
  '/': `<title>Proveedor</title><img src="https://www.tienda.example/pixel"><h1>Pedidos</h1>
    <button onclick="this.hidden = true">Aceptar</button>
    <form method="post" action="/buscar"><input name="q" value="bolsas" placeholder="Producto">
    <input type="password" aria-label="Clave"><button>Buscar</button></form><a href="https://otro.example/">Salir</a>`,
  '/buscar': '<title>Resultado</title>Hay stock',
  '/desvio': new URL('https://otro.example/'),
  '/entrada': '<script>location = "/buscar"</script>',
  '/salida': '<script>location = "/desvio"</script>',
  '/nota': `<title>Nota</title><textarea oninput="onbeforeunload = (event) => event.preventDefault()"></textarea>
    <input type="number" value="1"><input type="date" onchange="document.title = value">`,
}

/** Makes the program poll faster: it fetches one task per second, and this test has twenty. */
function speedUpPolling() {
  // The original must be kept, because a call to the global `setInterval` inside the mock would
  // call the mock again.
  const every = setInterval
  const spy = vi.spyOn(globalThis, 'setInterval')
  spy.mockImplementation((work, ms, ...rest) => every(work, ms === 1000 ? 25 : ms, ...rest))
  onTestFinished(() => spy.mockRestore())
}

test('a user grants a site and a document, the assistant can use only these, and one click ends the access', async () => {
  // This comes before the program starts, so that its polling timer is already created through the
  // mock.
  speedUpPolling()
  using site = await startFakeSite(PAGES)
  await using program = await openDesktop({ as: 'admin', substitutes: site.substitutes })
  const { page, contents, desktop, server } = program
  // The map is read again for each task and at the end, where its size shows whether any access is
  // left.
  const grants = computerGrantsOf(server.demo, server.demo)
  async function perform(action: object) {
    // Uses the first grant, the only one this test has at a time. Without a grant no task is
    // queued, and the wait fails after the step limit.
    const [grant] = grants.values()
    const task = grant && queueComputerTask(grant, action)
    return vi.waitUntil(() => task?.outcome, { timeout: STEP_LIMIT_MS, interval: 10 })
  }

  async function openPane() {
    await page.getByRole('button', { name: 'Configuración' }).click()
    await page.getByRole('button', { name: 'Mi computadora' }).click()
  }

  // Without a graphics card, the loading indicator above the dialog's blurred background needs too much processor time.
  await page.emulateMedia({ reducedMotion: 'reduce' })
  await openPane()
  await page.getByLabel('Sitios habilitados').fill('Tienda.example')
  await page.getByRole('button', { name: 'Elegir archivos y habilitar' }).click()
  ;(await desktop.dialogs.open()).choose(join(ROOT, 'tests', 'fixtures', 'office', 'Informe.docx'))

  // The demonstration server first asks for a copy of the file and a visit to the site.
  await page.getByText('Informe - copia.docx').waitFor()
  await page.keyboard.press('Escape')
  // The server's own second task made the copy, and its outcome holds the id by which later tasks
  // name the file. The copy's name is already on screen, so the outcome is there.
  const copy = asRecord(asRecord([...grants.values()][0]?.tasks[1]?.outcome?.resultado).copia).id
  expect(await perform({ accion: 'leer_office', archivo: copy })).toMatchObject({
    resultado: { lectura: [{ texto: expect.stringContaining('Informe de compras') }] },
  })
  // XML 1.0 does not allow the character U+0001, so a document cannot hold this text.
  const unwritable = { accion: 'reemplazar_texto', archivo: copy, buscar: 'compras', texto: '\x01' }
  expect(await perform(unwritable)).toEqual(FAILED)
  await perform({ accion: 'abrir_archivo', archivo: copy })
  // The opened paths must be equal to all files in the folder of copies. The user's original is
  // therefore not what was opened, and a leftover of the failed replacement would make the lists
  // differ.
  expect(desktop.system.openedPaths).toEqual(globSync(`${desktop.home}/AppData/*/BRIVOK/copias/*/*`))

  const controlled = await desktop.window(1)
  // The site's own scripts must not see the bridge through which the program's page reaches the
  // desktop.
  expect(await controlled.page.evaluate('typeof brivokDesktop')).toBe('undefined')
  await controlled.chrome.getByText('tienda.example', { exact: true }).waitFor()
  expect(await desktop.askForCertificate('tienda.example:443', controlled.contents)).toBe(false)
  // Control 0 is "Aceptar" at first, and it hides itself when clicked. The next reading numbers
  // the visible controls again, so 0 is then the product field.
  expect(await perform({ accion: 'clic', selector: control(0) })).toEqual(DONE)
  expect((await perform({ accion: 'leer_pagina' })).resultado).toEqual({
    titulo: 'Proveedor',
    texto: expect.stringContaining('Pedidos'),
    controles: [
      { selector: control(0), tipo: 'text', texto: 'Producto' },
      { selector: control(1), tipo: 'password', texto: 'Clave' },
      { selector: control(2), tipo: 'submit', texto: 'Buscar' },
      { selector: control(3), tipo: 'a', texto: 'Salir' },
    ],
  })

  // The password field has the focus, so text that was typed without a check of the target would
  // end up in it.
  await controlled.page.getByLabel('Clave').focus()
  // A password field, an element that takes no text, and a selector that would change the page's
  // title if it were pasted into a script. None of them may have an effect, which the title and
  // the empty field confirm below.
  for (const selector of [control(1), 'h1', `"}), document.title = "tomado", ({"`]) {
    expect(await perform({ accion: 'escribir', selector, texto: 'secreto' }), selector).toEqual(FAILED)
  }
  // The link leads to a host that is not granted, so the page must stay where it is.
  await perform({ accion: 'clic', selector: control(3) })
  expect([
    await controlled.page.evaluate('document.title'),
    await controlled.page.getByLabel('Clave').inputValue(),
  ]).toEqual(['Proveedor', ''])

  program.window.focus()
  expect(await perform({ accion: 'escribir', selector: control(0), texto: 'caxas' })).toEqual(DONE)
  // The first text replaced "bolsas" with "caxas". Two steps left put the cursor after the "x",
  // Backspace removes it, and the "j" written next goes in at the cursor: "cajas", as the posted
  // form shows.
  for (const tecla of ['ArrowLeft', 'ArrowLeft', 'Backspace']) await perform({ accion: 'tecla', tecla })
  await perform({ accion: 'escribir', selector: control(0), texto: 'j' })
  await perform({ accion: 'tecla', tecla: 'Enter' })
  await controlled.page.getByText('Hay stock').waitFor()
  expect(site.requests).toContain('POST tienda.example/buscar q=cajas')
  // The user can write in the program meanwhile.
  expect(program.window.isFocused()).toBe(true)
  // After an alert of the site, the system gives the focus to the site's window.
  await controlled.page.evaluate('alert()')
  // The program must take the focus back, or what the user types would go to the site.
  controlled.window.focus()
  await expect.poll(() => program.window.isFocused()).toBe(true)
  const { png } = asRecord((await perform({ accion: 'captura' })).resultado)
  expect(PNG.sync.read(Buffer.from(asText(png), 'base64')).width).toBe(1280)

  // A page with unsaved text, and then a start page that redirects by script.
  await perform({ accion: 'navegar', url: 'https://tienda.example/nota' })
  // Each row has a value that can be understood, one that cannot, and what the field must hold
  // after both. "$ 1500,50" becomes 1500.50, but "1.500" could be 1500 or 1.5, and "5/3" has no
  // year and no clear order. A refused value must leave the earlier one in place.
  for (const [type, right, unclear, value] of [
    ['number', '$ 1500,50', '1.500', '1500.50'],
    ['date', '2026-03-05', '5/3', '2026-03-05'],
  ]) {
    const fillIn = (texto?: string) => perform({ accion: 'escribir', selector: `[type=${type}]`, texto })
    expect([await fillIn(right), await fillIn(unclear)]).toEqual([DONE, FAILED])
    expect(await controlled.page.locator(`[type=${type}]`).inputValue()).toBe(value)
  }
  // The field's `onchange` sets the title, so this shows that the page was told about the new
  // value.
  expect(await controlled.page.title()).toBe('2026-03-05')
  await perform({ accion: 'escribir', selector: 'textarea', texto: 'Pedir cajas' })
  await perform({ accion: 'tecla', tecla: 'End' })
  // The text area asks for confirmation before the page is left, and that must not stop the
  // assistant. The outcome describes the page after the script's redirect, not the start page.
  expect(await perform({ accion: 'navegar', url: 'https://tienda.example/entrada' })).toEqual({
    resultado: { titulo: 'Resultado', sitio: 'tienda.example' },
  })

  // The grant for `tienda.example` does not include its `www` host, and neither way of being
  // redirected may lead to a host outside it.
  for (const address of ['www.tienda.example/', 'tienda.example/salida', 'tienda.example/desvio']) {
    expect(await perform({ accion: 'navegar', url: `https://${address}` }), address).toEqual(FAILED)
  }
  expect(site.requests.filter((request) => !request.includes(' tienda.example/'))).toEqual([])

  // The cookie stands for a session on the site. It must be gone when the browser has been closed
  // and opened again.
  await controlled.page.context().addCookies([{ name: 'sesion', value: '1', url: 'https://tienda.example/' }])
  await perform({ accion: 'cerrar_navegador' })
  expect(await perform({ accion: 'leer_pagina' })).toEqual(FAILED)
  // The user is about to type a password in the program.
  program.window.focus()
  await page.evaluate(() => {
    const field = document.body.appendChild(document.createElement('input'))
    Object.assign(field, { type: 'password', placeholder: 'Clave' }).focus()
  })
  expect(await perform({ accion: 'navegar', url: 'https://tienda.example/' })).toEqual({
    resultado: { titulo: 'Proveedor', sitio: 'tienda.example' },
  })
  // The site's window was opened anew by the task, and it must not take the focus from the
  // password field.
  expect(program.window.isFocused()).toBe(true)
  // The earlier window was closed, so its page object can no longer be used.
  const { page: reopened } = await desktop.window(1)
  expect(await reopened.evaluate('document.cookie')).toBe('')

  // The user has clicked on the site's "show password".
  async function captureWithPassword(value: string) {
    await reopened.getByLabel('Clave').evaluate((field, value) => Object.assign(field, { type: 'text', value }), value)
    return perform({ accion: 'captura' })
  }
  // Both values have four letters, but "W" is much wider than "i". Equal pictures mean that
  // neither the letters nor their width can be seen.
  expect(await captureWithPassword('iiii')).toEqual(await captureWithPassword('WWWW'))

  // The same for a field of another type in which a style has hidden what the user typed.
  async function captureWithPin(value: string) {
    await reopened.getByPlaceholder('Producto').evaluate((field, value) => {
      // The style is present only while the input event is sent and is removed before the capture.
      // The field must stay covered because it was hidden once, not because of how it looks now.
      field.style.setProperty('-webkit-text-security', 'disc')
      Object.assign(field, { value }).dispatchEvent(new Event('input', { bubbles: true }))
      field.style.removeProperty('-webkit-text-security')
    }, value)
    return perform({ accion: 'captura' })
  }
  expect(await captureWithPin('iiii')).toEqual(await captureWithPin('WWWW'))

  // If the user cancels quitting because of unsaved changes, the access must remain.
  await page.evaluate('onbeforeunload = (event) => event.preventDefault()')
  desktop.clickMenu('Salir')
  expect((await desktop.dialogs.messageBox()).message).toBe('Hay cambios sin guardar.')
  // The handler is removed again, so that it cannot hold up the steps that follow.
  await page.evaluate('onbeforeunload = null')
  expect(grants.size).toBe(1)

  await openPane()
  await page.getByRole('button', { name: 'Cortar acceso' }).click()
  await page.getByRole('button', { name: 'Elegir archivos y habilitar' }).waitFor()
  // Only the program's own window is left, so ending the access has closed the site's window too.
  expect([grants.size, desktop.windows.length, desktop.pageErrors]).toEqual([0, 1, []])

  // Signing out ends the access too, and the next user must not see what was granted.
  await page.getByLabel('Sitios habilitados').fill('tienda.example')
  await page.getByRole('button', { name: 'Elegir archivos y habilitar' }).click()
  ;(await desktop.dialogs.open()).cancel()
  // Cancelling the file dialog does not cancel the grant: the site alone is enough.
  await page.getByRole('button', { name: 'Cortar acceso' }).waitFor()
  await page.keyboard.press('Escape')
  // A draft as the chat would leave it. It has to be gone after signing out.
  await page.evaluate(() => localStorage.setItem('brivok.draft.a', 'Sueldo de Rosario'))
  // The user has signed in to Google to connect a mail account. The next user must not find that account open.
  contents.session.jar.setCookieSync('user=ana', 'https://accounts.google.com')
  // The spy still calls the real function. It is set before signing out, so that the test can wait
  // until the clearing has finished.
  const clearStorage = vi.spyOn(contents.session, 'clearStorageData')
  await page.getByRole('button', { name: /^Usuario: / }).click()
  await page.getByRole('menuitem', { name: 'Cerrar sesión' }).click()
  await page.getByRole('button', { name: 'Iniciar sesión' }).waitFor()
  const { error } = await page.evaluate(() => brivokDesktop.computer.state())
  expect([grants.size, error]).toEqual([0, null])
  // Typed text must also disappear from the disk, but the user's settings stay.
  await expect.poll(() => clearStorage.mock.settledResults.length).toBe(1)
  // Looks only at drafts and the welcome setting. The draft's key must disappear while the
  // setting's key stays, which shows that the storage was not simply emptied.
  const stored = () => page.evaluate(() => Object.keys(localStorage).filter((key) => /draft|bienvenida/.test(key)))
  await expect.poll(stored).toEqual(['brivok.bienvenida.v2.admin@demo.test'])
  await expect.poll(() => contents.session.jar.getCookiesSync('https://accounts.google.com')).toEqual([])
})

test('a workbook with a year of movements and thousands of formats can be read and formatted', async () => {
  const parts = unzipSync(readFileSync(join(ROOT, 'tests', 'fixtures', 'office', 'Ventas.xlsx')))
  const styles = strFromU8(parts['xl/styles.xml'] ?? new Uint8Array())
  const FORMATS = 10_000
  // The first cell format is replaced by 10,000 copies of itself, and the others move behind them.
  // The style numbers 0 to 9,999 that the rows use therefore all exist.
  const manyFormats = styles.replace(
    /(<cellXfs[^>]*>)(<xf .*?<\/xf>)/s,
    (_, list, format) => list + format.repeat(FORMATS),
  )
  // This gives 800,000 cells. Rows count from 1 and styles start again after 10,000: index 10,000
  // becomes row 10001 with style 0 and value 10000.
  const rows = Array.from({ length: 100_000 }, (_, index) => {
    const cells = [...'ABCDEFGH'].map(
      (column) => `<c r="${column}${index + 1}" s="${index % FORMATS}"><v>${index}</v></c>`,
    )
    return `<row r="${index + 1}">${cells.join('')}</row>`
  })
  const sheet = `<worksheet><sheetData>${rows.join('')}</sheetData></worksheet>`
  const changed = { 'xl/styles.xml': Buffer.from(manyFormats), 'xl/worksheets/sheet1.xml': Buffer.from(sheet) }
  // The changed parts come last in the spread and so replace the fixture's own. The lowest
  // compression level keeps the packing of so much text short.
  const at = scratchFolder({ 'Movimientos.xlsx': zipSync({ ...parts, ...changed }, { level: 1 }) })
  // The range takes in one cell for each of the 10,000 formats.
  const action = { accion: 'formato_office', archivo: 'a', tamano: 12, hoja: 'Ventas', rango: `A1:A${FORMATS}` }
  // Nothing aborts this signal, so the work can end only with a result or an error.
  const { signal } = new AbortController()
  const { lectura } = await runOfficeInWorker(
    join(BUILT_DESKTOP, 'office-worker.cjs'),
    [at('Movimientos.xlsx'), action, at('copias')],
    signal,
  )
  // Of the 10,000 cells in the range, the answer lists 200 and says with `mas` that there are
  // more, so its size does not grow with the workbook.
  expect(lectura).toMatchObject([{ celdas: { length: 200 }, mas: true }])
})
