import { expect, test } from 'vitest'
import { chatOn } from '#tests/support/chat.ts'
import { openPortal } from '#tests/support/portal.ts'

test('a section grows beside the chat with its charts and its page, which work there and in the section', async () => {
  await using portal = await openPortal({ as: 'admin', today: '2026-06-18' })
  const { page } = portal
  const { send, shows, button, field } = chatOn(page)
  const panel = page.getByRole('complementary', { name: 'Vista previa de la sección' })
  const frame = page.locator('[aria-busy=false] > * > iframe')
  const view = frame.contentFrame()

  await send('Diseñá un tablero de ventas.')
  await shows(/ya está en tu menú/)
  await panel.getByRole('img', { name: 'Gráfico: Ventas por día' }).getByText('Promedio de 7 días').waitFor()
  await panel
    .getByRole('img', { name: /Cada sucursal/ })
    .getByText('Quilmes')
    .waitFor()

  // By keyboard: the charts round the page may still be finding their height, and a click could miss.
  await view.getByLabel('Lanús').press('Space')
  await expect.poll(() => page.evaluate('JSON.stringify(localStorage)')).toContain('Lanús')
  await page.route('**/vista?*', (route) => route.fulfill({ status: 500, json: { error: 'La vista falló.' } }))
  await view.getByRole('button', { name: 'Actualizar' }).press('Enter')
  await panel.getByRole('alert').getByText('La vista falló.').waitFor()
  await page.unrouteAll()
  await button('Volver a intentar').click()
  await frame.and(page.locator('[src*="_r=2"]')).waitFor()
  await expect.poll(() => view.getByLabel('Lanús').isChecked()).toBe(true)
  await view.getByRole('button', { name: 'Ver por día' }).press('Enter')
  await expect.poll(() => field.inputValue()).toBe('Graficá las ventas por día.')
  const served = await page.request.get((await frame.getAttribute('src')) ?? '')
  expect(served.headers()['content-security-policy']).toBe(`sandbox ${await frame.getAttribute('sandbox')}`)

  await page.getByRole('link', { name: 'Abrir sección Pulso de ventas' }).click()
  await page.getByRole('heading', { level: 1, name: 'Pulso de ventas' }).waitFor()
  await button('Ver diseño en vivo').click()
  await panel.waitFor({ state: 'detached' })
  await view.getByRole('button', { name: 'Ver por día' }).press('Enter')
  await page
    .getByRole('region', { name: 'Respuesta del asistente' })
    .getByText(/lo deje en una sección/)
    .waitFor()
  expect(portal.pageErrors).toEqual([])
}, 180_000)
