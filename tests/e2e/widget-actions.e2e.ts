/*
 * Follows one bar of a chart into its records, then into a filter for the whole section, and
 * compares the amount at each stop. After that it forwards rows, removes a widget and schedules
 * the section as a report. The single `dialog` locator serves whichever dialog is open, so `close`
 * waits until one has gone before the next step.
 */
import { expect, test } from 'vitest'
import { openPortal } from '#tests/support/portal.ts'

test('a bar of a chart opens its records and filters the section, whose rows are forwarded and which is scheduled', async () => {
  await using portal = await openPortal({ as: 'admin', today: '2026-06-15', path: '/s/ventas' })
  const { page } = portal
  const dialog = page.getByRole('dialog')
  const card = (name: string) => page.getByRole('group', { name, exact: true })
  const press = (name: string) => page.getByRole('button', { name }).click()
  async function choose(widget: string, entry: string) {
    await card(widget).getByRole('button', { name: 'Opciones del widget' }).click()
    await page.getByRole('menuitem', { name: entry }).click()
  }
  async function close() {
    // The dialog can hold more than one button with this name, and a locator that matches several
    // cannot be clicked.
    await dialog.getByRole('button', { name: 'Cerrar' }).last().click()
    await dialog.waitFor({ state: 'detached' })
  }

  const bar = card('Ventas por sucursal').getByRole('button', { name: /Quilmes/ })
  // Read before the click, because the records' total and the filtered card must both repeat this
  // amount.
  const amount = await bar.getByText(/^\$/).innerText()
  await bar.click()
  await dialog
    .getByRole('row', { name: /^Total/ })
    .getByText(amount)
    .waitFor()
  await press('Filtrar la sección por Quilmes')
  await card('Ventas con tarjeta').getByText(amount, { exact: true }).waitFor()

  await choose('Últimas liquidaciones', 'Enviar estas filas a…')
  await press('Ver qué saldría')
  // The text starts with the number: "12 listas para enviar" gives 12, and the button must then
  // read "Enviar ahora (12)".
  const ready = Number.parseInt(await dialog.getByText('listas para enviar').innerText(), 10)
  await press(`Enviar ahora (${ready})`)
  await dialog.getByText(`${ready} enviadas`).waitFor()
  await close()

  await choose('Operaciones', 'Quitar')
  await card('Operaciones').waitFor({ state: 'detached' })
  // When a widget is removed, the focus must land on the menu of another one instead of being lost
  // with the button.
  await card('Ventas por día').locator('[aria-label="Opciones del widget"]:focus').waitFor()

  await press('Más formatos')
  await page.getByRole('menuitem', { name: 'Enviarme…' }).click()
  await press('Estudio contable')
  await press('Programar')
  await dialog.getByText('Listo: la vas a recibir por Estudio contable.').waitFor()
  const { informes } = await (await page.request.get('/api/channels')).json()
  // The new report is expected last in the list. `toMatchObject` ignores the fields that are not
  // named here.
  expect(informes.at(-1)).toMatchObject({ seccion: 'ventas', frecuencia: 'semanal', dia: 1, hora: 8 })
})
