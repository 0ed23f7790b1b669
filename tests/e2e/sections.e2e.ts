import { expect, test } from 'vitest'
import { createChatDriver } from '#tests/support/chat.ts'
import { openPortal } from '#tests/support/portal.ts'

test('a template becomes a section, which keeps its filters and is saved for the company', async () => {
  await using portal = await openPortal({ as: 'admin', today: '2026-06-15' })
  const { page } = portal
  const button = (name: string) => page.getByRole('button', { name, exact: true })
  const settled = page.getByRole('group', { name: 'Presentado' })
  const amount = () => settled.getByText(/^\$/).innerText()

  await button('Explorar secciones').click()
  await button('Vista previa: Ventas y cobros').click()
  await page.getByRole('tab', { name: 'Cobros' }).click()
  const previewed = await amount()
  await button('Agregar sección').click()
  await page.waitForURL(/\/s\/[\w-]{36}$/)
  const address = page.url()
  await page.getByRole('tab', { name: 'Cobros' }).click()
  expect(await amount()).toBe(previewed)

  await button('Payway').click()
  await page.getByRole('combobox', { name: 'Comercio' }).click()
  await page.getByRole('option', { name: /Quilmes/ }).click()
  await button('Mes anterior').click()
  await settled.getByText('Payway · Quilmes · Mes anterior').waitFor()
  const narrowed = await amount()
  expect(narrowed).not.toBe(previewed)
  await page.goto(address)
  expect(await amount()).toBe(narrowed)

  await button('Opciones de la sección').click()
  await page.getByRole('menuitem', { name: 'Guardar como plantilla' }).click()
  await page.getByRole('dialog').getByRole('textbox').fill('Para el cierre de cada mes')
  await button('Guardar plantilla').click()
  await page.getByText('Quedó guardada en Secciones > De tu empresa.').waitFor()
  await button('Explorar secciones').click()
  await page.getByRole('tab', { name: 'De tu empresa' }).click()
  await page.getByText('Para el cierre de cada mes').waitFor()
  await page.keyboard.press('Escape')
  await page.locator('[aria-label="Explorar secciones"]:focus').waitFor()
})

test.each([
  ['Creá una sección de gastos', 'Gastos'],
  ['Instalá la plantilla Costo de las cuotas', 'Costo de las cuotas'],
])('"%s" opens the new section automatically, and the answer links to it', async (request, name) => {
  await using portal = await openPortal({ as: 'admin', pace: 1 })
  const { page } = portal
  const title = page.getByRole('heading', { level: 1, name, exact: true })
  await createChatDriver(page).send(request)
  await title.waitFor()
  await page.goBack()
  await page
    .getByRole('main')
    .getByRole('link', { name: new RegExp(`${name}$`) })
    .click()
  await title.waitFor()
})

test('an answer that ends while its new section is still loading is shown there', async () => {
  await using portal = await openPortal({ as: 'admin', pace: 1 })
  const { page } = portal
  const { send, waitForText } = createChatDriver(page)
  const pageCode = Promise.withResolvers<void>()
  await page.route('**/assets/SectionPage-*.js', (route) => pageCode.promise.then(() => route.continue()))
  await send('Creá una sección de gastos')
  await waitForText(/y el detalle\./)
  await page.getByRole('button', { name: 'Enviar', exact: true }).waitFor()
  pageCode.resolve()
  await page.getByRole('region', { name: 'Respuesta del asistente' }).getByText('ya está en tu menú').waitFor()
})

test('a message that is sent while a new section is still loading is in its conversation after the user leaves', async () => {
  await using portal = await openPortal({ as: 'admin', pace: 1 })
  const { page } = portal
  const { send, waitForText, field } = createChatDriver(page)
  await page.route('**/assets/SectionPage-*.js', () => {})
  await send('Creá una sección de gastos')
  await waitForText(/y el detalle\./)
  await field.fill('Y las de marzo')
  await page.getByRole('link', { name: 'Nueva conversación' }).click()
  await page.waitForURL(/[^/]\/$/)
  await page.goBack()
  await expect.poll(() => field.inputValue()).toBe('Y las de marzo')
})
