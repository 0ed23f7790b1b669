/*
 * Uses the assistant to make a chart, add widgets and change one, then works with the results on
 * the page. An amount read from the enlarged chart's table must be in its download. The chat
 * messages build on each other: "el widget" in a later message refers to the one added just
 * before. The last widget is used like any other, by marking a bill as paid.
 */
import { readFile } from 'node:fs/promises'
import { expect, test } from 'vitest'
import { createChatDriver } from '#tests/support/chat.ts'
import { openPortal } from '#tests/support/portal.ts'

test('a question becomes a chart that is enlarged and saved; a widget is added, changed and used', async () => {
  await using portal = await openPortal({ as: 'admin', path: '/', today: '2026-06-15' })
  const { page } = portal
  const chat = createChatDriver(page)
  // Cards with the same name can appear more than once, so the latest one is taken.
  const card = (name: string) => page.getByRole('group', { name, exact: true }).last()

  await chat.send('Ventas por mes, contra el año pasado')
  await chat.waitForText('que en los mismos días del año pasado')
  await card('Facturación por mes')
    .getByRole('application', { name: /de ene 26 a jun 26/ })
    .waitFor()
  // The menu is opened through the chat's driver, not through the card.
  await chat.button('Opciones del widget').click()
  await page.getByRole('menuitem', { name: 'Ampliar gráfico' }).click()
  const large = page.getByRole('dialog', { name: 'Facturación por mes' })
  await large.getByRole('button', { name: 'Datos' }).click()
  const june = await large
    .getByRole('row', { name: /^jun 26/ })
    .getByRole('cell')
    .nth(1)
    .innerText()

  await large.getByRole('button', { name: 'Opciones del widget' }).click()
  const [download] = await Promise.all([
    page.waitForEvent('download'),
    page.getByRole('menuitem', { name: 'Descargar datos' }).click(),
  ])
  expect(download.suggestedFilename()).toBe('Facturación por mes.csv')
  // Dropping all but the digits gives cents: "$ 1.234.567,80" becomes 123456780, and dividing by
  // 100 gives 1234567.8. The file must write it in that form, without a zero at the end.
  const amount = Number(june.replace(/\D/g, '')) / 100
  expect(await readFile(await download.path(), 'utf8')).toContain(`"2026-06","${amount}",`)
  await large.getByRole('button', { name: 'Cerrar' }).click()

  await chat.send('Agregá un widget de ventas por sucursal a Ventas y cobros')
  await chat.waitForText('Se actualiza solo')
  await chat.send('Cambiá el widget a una dona')
  await card('Ventas con tarjeta por sucursal')
    .getByRole('img', { name: /Quilmes/ })
    .waitFor()
  await chat.waitForText('ahora se ve como una dona')

  await chat.send('Agregá un widget con las facturas de servicios a Vencimientos')
  const bills = card('Facturas de servicios')
  await bills.getByRole('searchbox').fill('vencida')
  const marks = bills.getByRole('button', { name: 'Marcar pagada' })
  const overdue = await marks.count()
  await marks.first().click()
  // `count` does not wait, so it is polled until the paid bill has left the list, for example from
  // 3 to 2.
  await expect.poll(() => marks.count()).toBe(overdue - 1)
})
