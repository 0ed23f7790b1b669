import { readFile } from 'node:fs/promises'
import type { Page } from 'playwright'
import { expect, test } from 'vitest'
import { writeWorkbook } from '#demo/files/write/workbook.ts'
import { continuePausedAnswer, createChatDriver } from '#tests/support/chat.ts'
import { openPortal } from '#tests/support/portal.ts'
import { createSalesWorkbook } from '#tests/support/sampleWorkbook.ts'

function screenAssistantOn(page: Page) {
  const { button } = createChatDriver(page)
  const field = page.getByRole('combobox', { name: /Preguntá/ })
  const reply = page.getByRole('region', { name: 'Respuesta del asistente' })
  return {
    button,
    field,
    waitForAnswer: (text: string | RegExp) => reply.getByText(text).first().waitFor(),
    async send(text: string) {
      await field.fill(text)
      await button('Enviar').click()
    },
    importFile: (name: string, content: string | Uint8Array) =>
      page
        .locator('header input[type=file]')
        .setInputFiles({ name, mimeType: 'text/plain', buffer: Buffer.from(content) }),
  }
}

test('the assistant changes the section behind it, stays open in a new one, and knows a business screen', async () => {
  await using portal = await openPortal({ as: 'admin', path: '/s/ventas', pace: 1 })
  const { page } = portal
  const { send, waitForAnswer, button } = screenAssistantOn(page)
  await send('Agregá un widget de facturación por cliente')
  await waitForAnswer(/Quedó en Ventas y cobros/)
  await page.getByRole('group', { name: 'Facturación por cliente' }).waitFor()

  await send('Conciliá el Banco Galicia del mes pasado')
  await waitForAnswer('Coincidencias')
  await send('Creá una sección de gastos')
  await page.getByRole('heading', { level: 1, name: 'Gastos', exact: true }).waitFor()
  await waitForAnswer(/ya está en tu menú/)
  await page.goBack()
  await page.getByRole('heading', { level: 1, name: 'Ventas y cobros' }).waitFor()
  await page.reload()
  await button('Ver conversación').click()
  await page.getByText(/Quedó en Ventas y cobros/).waitFor()

  await page.goto('/stock')
  await send('¿Qué estoy viendo?')
  await waitForAnswer(/La pantalla muestra esto: Vista: /)
  await waitForAnswer('Estás en Stock.')
  await send('Buscá facturas repetidas.')
  await waitForAnswer(/^Revisé [\d.]+ facturas/)
  expect(portal.pageErrors).toEqual([])
})

test("a workspace's filtered list and open record are refetched after the assistant has changed data", async () => {
  await using portal = await openPortal({ as: 'admin', path: '/s/ventas', today: '2026-06-18' })
  const { page } = portal
  await page.getByRole('tab', { name: 'Liquidaciones' }).click()
  await page.getByRole('tab', { name: /^Pendientes banco/ }).click()
  await page.getByText(/^Mostrando (\d+) de \1 liquidaciones/).waitFor()
  await page
    .getByRole('button', { name: /^Ver detalle de/ })
    .first()
    .click()
  await page.getByText('Todavía no tiene un movimiento bancario conciliado.').waitFor()

  await Promise.all([
    page.waitForRequest(/settlements\/workspace.*estado=pendientes/),
    page.waitForRequest(/settlements\/detail/),
    screenAssistantOn(page).send('Agregá un widget de facturación por cliente'),
  ])
})

test('a filtered section is downloaded, and shared until its link is revoked', async () => {
  await using portal = await openPortal({ as: 'admin', path: '/s/ventas', today: '2026-06-15' })
  const { page } = portal
  const { button } = screenAssistantOn(page)
  await button('Payway').click()
  await button('Mes anterior').click()
  const sold = page.getByRole('group', { name: 'Ventas con tarjeta' })
  await sold.getByText('Payway · Mes anterior').waitFor()
  const amount = (await sold.getByText(/^\$/).innerText()).replace(/^\$\s/, '')

  await page.getByRole('button', { name: 'Más formatos' }).click()
  const [download] = await Promise.all([
    page.waitForEvent('download'),
    page.getByRole('menuitem', { name: 'CSV' }).click(),
  ])
  const rows = (await readFile(await download.path(), 'utf8')).split('\r\n').slice(1)
  expect(new Set(rows.map((row) => row.replace(/-\d\d;(\w+);.*/, ' $1')))).toEqual(new Set(['2026-05 Payway']))
  await page.getByText('Se descargó Ventas y cobros (Del 01-05-2026 al 31-05-2026 · Payway) 2026-06-15.csv').waitFor()

  await button('Compartir').click()
  await button('Crear enlace').click()
  const link = await page.getByRole('textbox', { name: 'Compartir' }).inputValue()
  expect(await (await fetch(link)).text()).toContain(amount)
  await page.getByText('Del 01/05/2026 al 31/05/2026 · Payway').waitFor()
  await page.getByText('vence el 15 de julio de 2026').waitFor()
  await button('Dejar de compartir').click()
  await page.getByText('Todavía no compartiste esta sección.').waitFor()
  await button('Crear enlace').waitFor()
  expect((await fetch(link)).status).toBe(404)
})

test.each(['in a worker', 'in the page'])(
  'a large workbook is read %s without violating the content policy',
  async (where) => {
    await using portal = await openPortal({ as: 'admin', path: '/s/ventas' })
    const { page } = portal
    if (where === 'in the page') await page.evaluate('delete window.Worker')
    await page.locator('header input[type=file]').setInputFiles(createSalesWorkbook(5000))
    await screenAssistantOn(page).waitForAnswer(/marzo.csv tiene 5.001 filas/)
  },
)

test('an imported file belongs to the company that the section shows, not to the one of the last question', async () => {
  await using portal = await openPortal({ as: 'admin', path: '/s/ventas' })
  const { page } = portal
  const { importFile, send, waitForAnswer, field } = screenAssistantOn(page)
  const companies: unknown[] = []
  page.on('request', (request) => {
    if (request.url().endsWith('/chat')) companies.push(request.postDataJSON().sociedad)
  })
  await field.click()
  await page.locator('form').getByRole('button', { name: 'Todas las empresas' }).click()
  await page.getByRole('menuitemradio', { name: /Logística/ }).click()
  await send('Gracias')
  await waitForAnswer('De nada')
  await importFile('cobros.csv', 'a\n1')
  await waitForAnswer(/cobros.csv tiene/)
  expect(companies).toEqual(['logistica', undefined])
})

test('on a phone, an import that cannot be sent says why, and the file can be chosen again', async () => {
  await using portal = await openPortal({ as: 'admin', path: '/s/ventas', width: 390 })
  const { page } = portal
  const { importFile, send, waitForAnswer, button } = screenAssistantOn(page)
  const waitForAlert = (text: string) => page.locator('header').getByRole('alert').getByText(text).waitFor()
  const blank = writeWorkbook([{ name: 'Hoja1', title: ' ', columns: [['', 9, 'text']], rows: [], withoutTotal: true }])

  await importFile('viejo.xls', 'x')
  await waitForAlert('El .xls viejo no se puede leer')
  await importFile('roto.xlsx', 'x')
  await waitForAlert('No pudimos leer “roto.xlsx”')
  await importFile('vacio.xlsx', blank)
  await waitForAlert('no tiene datos')

  await send('demo: espera')
  await waitForAnswer(/\w/)
  await importFile('a.csv', 'a\n1')
  await waitForAlert('todavía está respondiendo')
  await expect.poll(() => continuePausedAnswer(portal.origin).then(() => button('Enviar').isVisible())).toBe(true)

  await page.request.post('/__demo/faults', { data: { path: '/chat$', status: 429, error: 'Sin cupo.' } })
  const years = Buffer.from('Año;Total\n2025;1\n2026;2', 'latin1')
  await importFile('años.csv', years)
  await page.getByText('Sin cupo.').waitFor()
  await importFile('años.csv', years)
  await waitForAnswer(/tiene 2 filas, con estas columnas: Año, Total/)

  await importFile('factura.pdf', '%PDF-1.4')
  await waitForAnswer(/factura.pdf llegó completo \(8 B\)/)
})
