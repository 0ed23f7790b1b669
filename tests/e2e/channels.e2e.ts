/*
 * Runs the notification channels and the assistant's stored knowledge through the screens where an
 * administrator manages them. The first test works on the connection pages, from a failing channel
 * to a shared number that is linked again. The second stays in the settings dialog until a format
 * is sent to the chat. Both check a change where it should have an effect, often in another pane,
 * and end by requiring that the page raised no errors.
 */
import { expect, test } from 'vitest'
import { openPortal } from '../support/portal.ts'

test('an administrator repairs a failing channel, adds another and links the shared number again', async () => {
  await using portal = await openPortal({ as: 'admin', path: '/conectar/slack' })
  const { page, context } = portal
  const button = (name: string) => page.getByRole('button', { name, exact: true })
  const teams = page.getByRole('region', { name: /^Administración/ })

  await teams.getByRole('button', { name: 'Enviar una prueba' }).click()
  await page.getByText('3 con error').waitFor()
  await teams.getByRole('button', { name: 'Editar' }).click()
  // Only the address is changed, and the same test button that led to an error before must now
  // report a good delivery.
  await page.getByLabel('Dirección del flujo').fill('https://flujos.example/nuevo')
  await button('Guardar').click()
  await teams.getByRole('button', { name: 'Enviar una prueba' }).click()
  await teams.getByText('Último envío bien').waitFor()
  await button('Enviar ahora').last().click()
  await page.getByText('uno de los canales falló').waitFor({ state: 'detached' })

  await button('Webhook').click()
  await page.getByLabel('Dirección (https)').fill('https://erp.example/avisos')
  await page.keyboard.press('Enter')
  await page.getByText('6 / 7').waitFor()
  await button('Ver el secreto para verificar la firma').last().click()
  await page
    .getByRole('group', { name: 'Secreto de la firma' })
    .getByText(/^[0-9a-f]{48}$/)
    .waitFor()

  // The number starts out linked, so it has to be disconnected before the page offers a new code.
  await button('Desconectar').click()
  await button('Vincular teléfono').click()
  await page.getByAltText('Código para vincular el teléfono de BRIVOK').waitFor()
  // This request plays the part of the phone that scans the code. It goes through the browser
  // context and so carries the page's cookies.
  await context.request.post('/__demo/whatsapp/scan')
  await page.goto('/conectar/whatsapp')
  await page.getByRole('checkbox', { name: 'Ventas y reparto' }).waitFor()
  expect(portal.pageErrors).toEqual([])
})

test('a user approves, restores and deletes what the assistant has learned, and sends a format to the chat', async () => {
  await using portal = await openPortal({ as: 'admin' })
  const { page } = portal
  // Playwright ignores `exact` when the name is a regular expression, so those names match a part
  // of the label.
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
  const openPane = (name: string) => page.getByRole('dialog').getByText(name, { exact: true }).first().click()

  await button('Configuración').click()
  await openPane('Conexiones')
  await button(/WhatsApp y avisos/).click()
  await page.getByText('Canales activos').waitFor()

  await openPane('Conocimientos')
  await button('Aprobar').first().click()
  await page.getByRole('region', { name: 'Cómo se hacen las cosas' }).getByText('después de un feriado').waitFor()

  await openPane('Memoria y formatos')
  await page.getByRole('listitem').filter({ hasText: 'Sin emojis.' }).getByRole('button').click()
  await page.getByText('4 preferencias').waitFor()
  await button('Restaurar').first().click()
  // Restoring moves the entry: it must leave this pane and then be found under "Conocimientos".
  await page.getByText('Pedidos de la temporada escolar').waitFor({ state: 'detached' })
  await openPane('Conocimientos')
  await page.getByText('Pedidos de la temporada escolar').waitFor()

  await openPane('Memoria y formatos')
  await button(/Ver mis plantillas/).click()
  await button('Facturas vencidas en pesos').click()
  await page.getByRole('columnheader', { name: 'CUIT' }).waitFor()
  await button('Usar en el chat').click()
  await page.waitForURL('/c/*')
  await page.getByRole('main').getByText('como siempre, con los datos').first().waitFor()
  // Using a format must also close the settings dialog, or it would cover the chat.
  expect(await page.getByRole('dialog').count()).toBe(0)
  expect(portal.pageErrors).toEqual([])
})
