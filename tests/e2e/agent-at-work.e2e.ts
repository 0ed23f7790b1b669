import { expect, test } from 'vitest'
import { openPortal } from '#tests/support/portal.ts'

test('a user answers by click, approves a plan, rates an answer, and connects a bank without showing the password to the chat', async () => {
  await using portal = await openPortal({ as: 'admin', today: '2026-06-15' })
  const { page } = portal
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
  const ratingStates = () => button('Me sirvió').evaluateAll((thumbs) => thumbs.map((thumb) => thumb.ariaPressed))

  async function write(text: string) {
    await page.getByRole('combobox', { name: 'Mensaje' }).fill(text)
    await button('Enviar').click()
  }

  await write('Ayudame con el cierre del mes')
  for (const name of ['El mes pasado', 'Compras', 'Enviar respuestas']) await button(name).click()
  await page.locator('textarea:focus').waitFor()
  const approve = page.getByRole('region', { name: 'Revisar lo que pasó en mayo de 2026' }).getByText('Hacelo así')
  // On a busy machine, the fault would otherwise hit the answers above.
  await approve.waitFor()
  portal.faults.add({ path: '/chat$', status: 429, error: 'Sin cupo.' })
  await approve.click()
  await page.getByText('Sin cupo.').waitFor()
  await button('Volver a intentar').click()
  await page.locator('textarea:focus').waitFor()
  await button(/^De dónde salió/).click()
  await page.getByText(/^\d+ registros · 01\/05\/2026 – 31\/05\/2026 · Facturas$/).waitFor()
  const stored = page.waitForResponse(
    (response) => response.request().method() === 'PUT' && /feedback$/.test(response.url()),
  )
  await button('Me sirvió').click()
  await stored

  await write('Quiero sumar una conexión')
  await button(/^Conectar el Banco Macro/).click()
  await button('Cargar datos acá').click()
  await page.getByLabel('Usuario', { exact: true }).fill('cruzdelsur')
  await page.getByLabel('Clave', { exact: true }).fill('muy-secreta')
  await button('Guardar conexión').click()
  await page.getByText('Lista para construir').waitFor()
  await expect.poll(ratingStates).toEqual(['true', 'false', 'false'])
  expect(await page.getByText('Faltan datos').count()).toBe(0)

  await page.reload()
  await expect.poll(ratingStates).toEqual(['true', 'false', 'false'])
  const history = await portal.context.request.get(new URL(page.url()).pathname.replace('/c/', '/api/conversations/'))
  expect(await history.text()).toContain('Ya guardé los datos de Banco Macro')
  expect(await history.text()).not.toContain('muy-secreta')
  expect(portal.pageErrors).toEqual([])
})
