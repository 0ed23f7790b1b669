/*
 * Follows the treasurer through the tabs of the treasury section and ends with the same card of
 * collections in the chat. Each tab is checked by one action and its result: a shorter horizon, a
 * tooltip, a day of the calendar, a step with the keyboard. The fixed date of 18 June 2026 decides
 * which warnings and due dates appear.
 */
import { readFile } from 'node:fs/promises'
import { expect, test } from 'vitest'
import { createChatDriver } from '#tests/support/chat.ts'
import { openPortal } from '#tests/support/portal.ts'

test('the treasurer sees when the money runs out, which payouts are late and which payments are due', async () => {
  await using portal = await openPortal({ as: 'admin', path: '/s/tesoreria', today: '2026-06-18' })
  const { page } = portal
  const card = (name: string) => page.getByRole('group', { name, exact: true })
  const button = (name: string) => page.getByRole('button', { name, exact: true })
  const openTab = (name: string) => page.getByRole('tab', { name, exact: true }).click()

  const warning = page.getByRole('status').filter({ hasText: 'el saldo quedaría negativo el 30/07/2026' })
  await warning.waitFor()
  await button('30 días').click()
  // 30 July is 42 days after the fixed date, so a horizon of 30 days no longer reaches the
  // negative balance.
  await warning.waitFor({ state: 'detached' })
  const [download] = await Promise.all([page.waitForEvent('download'), button('CSV').click()])
  expect(download.suggestedFilename()).toBe('tesoreria-30d-dia.csv')
  // Splitting also counts the header and, if the file ends with a line break, an empty last piece.
  expect((await readFile(await download.path(), 'utf8')).split('\n')).toHaveLength(32)

  await openTab('Cobros')
  const calendar = card('Calendario de cobros')
  await calendar
    .getByRole('button', { name: / · Acreditación no encontrada · / })
    .first()
    .hover()
  await page.getByRole('tooltip').getByText('La causa de la demora no está confirmada').waitFor()
  // One step back from June must show May, the month before the fixed date.
  await calendar.getByRole('button', { name: 'Atrás' }).click()
  await calendar.getByRole('grid', { name: 'mayo de 2026' }).waitFor()

  await openTab('Pagos')
  // The name of a day's button starts with its number. The 18th is today, which is why the dialog
  // says "Vence hoy".
  await card('Servicios y gastos por pagar').getByRole('button', { name: /^18 / }).click()
  await page.getByRole('dialog', { name: 'Vencimientos del 18/06/2026' }).getByText('Vence hoy').waitFor()
  await button('Cerrar').click()

  await openTab('Facturación')
  const map = card('Facturación por provincia')
  await map.getByRole('img', { name: /^Buenos Aires/ }).focus()
  // Tab moves from one province to the next, so the details must be reachable without a mouse.
  await page.keyboard.press('Tab')
  await map.getByText(/^Ciudad de Buenos Aires: .* registros$/).waitFor()

  await page.goto('/')
  await createChatDriver(page).send('Mostrame el estado de los cobros')
  await card('Estado de los cobros').getByText('Todavía no llegó').waitFor()
  expect(portal.pageErrors).toEqual([])
})
