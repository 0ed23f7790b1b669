/*
 * Takes a company from an empty catalogue through import, price change, transfer, withdrawal and
 * online sales, checking stock and value on the way. Each step builds on the quantities and the
 * price left by the one before, so none can be moved or skipped. The final figures prove the whole
 * chain: they fit only if the lost response did not raise the price twice.
 */
import { expect, test } from 'vitest'
import { openPortal } from '#tests/support/portal.ts'

test('a company without products imports the template, changes prices, moves stock and sells online until it runs out', async () => {
  await using portal = await openPortal({ as: 'contador', path: '/stock' })
  const { page } = portal
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click()
  const type = (name: string, text: string) => page.getByRole('textbox', { name }).fill(text)
  // Playwright refuses to wait for a text that matches several elements, so hidden copies are
  // filtered out.
  const waitForText = (text: string | RegExp) => page.getByText(text).filter({ visible: true }).waitFor()
  const openTab = (name: string) => page.getByRole('tab', { name }).click()
  await waitForText('Todavía no hay productos cargados.')

  await press('Ajuste / CSV')
  const [template] = await Promise.all([page.waitForEvent('download'), press('Modelo CSV')])
  expect(template.suggestedFilename()).toBe('modelo-importacion-stock.csv')
  // The chooser opens during the click, so the wait for it has to begin first. The template just
  // downloaded is uploaded unchanged.
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), press('Subir CSV')])
  await chooser.setFiles(await template.path())
  await waitForText('Importación lista: 1 creado(s), 0 actualizado(s).')

  // The server changes the prices but the response is lost: the page says so and shows the new price.
  await page.request.post('/__demo/faults', { data: { path: 'precios-masivos', status: 502, afterWork: true } })
  await type('% (ej. 10 o -5)', '2,5')
  await press('Aplicar')
  await waitForText(/puede que ya esté hecho/)
  // An increase of 2,5 % turns 12.000 into 12.300, so this amount shows that the change was
  // applied once.
  await waitForText('$ 12.300,00')

  await openTab('Depósitos')
  await press('Nuevo depósito')
  await type('Código', 'LOC-PAL')
  await type('Nombre', 'Palermo')
  await press('Guardar depósito')
  await waitForText('Depósito Palermo guardado.')

  await openTab('Movimientos')
  await press('Registrar movimiento')
  const transfer = page.getByRole('form', { name: 'Transferir entre depósitos' })
  // No quantity is filled in for the transfer. Palermo holds 1 unit in the last check.
  for (const [name, option] of [
    ['Producto', 'REM-AZUL-M'],
    ['Origen', 'Depósito principal'],
    ['Destino', 'Palermo'],
  ]) {
    await transfer.getByRole('combobox', { name }).click()
    await page.getByRole('option', { name: option }).click()
  }
  await press('Transferir stock')
  await waitForText('Transferencia entre depósitos registrada.')
  await press('Registrar movimiento')
  const booking = page.getByRole('form', { name: 'Registrar entrada' })
  for (const [name, option] of [
    ['Tipo', 'Salida'],
    ['Producto', 'REM-AZUL-M'],
  ]) {
    await booking.getByRole('combobox', { name }).click()
    await page.getByRole('option', { name: option }).click()
  }
  await booking.getByLabel('Cantidad').fill('5')
  await press('Registrar')
  // The transfer moves units without changing the total, so 5 left after 5 withdrawn means that
  // there were 10.
  await waitForText('Stock total actual: 5.')

  await openTab('Tiendas')
  await press('Conectar tienda')
  await type('Nombre de la tienda', 'Mi tienda')
  await type('Store ID', '42')
  await type('Access Token', 'secreto')
  await page.keyboard.press('Enter')
  await press('Traer pedidos')
  // One of the three orders takes a unit from the stock, which leaves 4.
  await waitForText('Pedidos sincronizados: 3 nuevo(s), 1 descuento(s) de stock.')

  await openTab('Valorización')
  // 4 units at $ 12.300 make $ 49.200, and the split below, 3 and 1, gives the same 4.
  await waitForText('$ 49.200,00')
  await page.getByRole('button', { name: 'Tocá para filtrar faltantes' }).click()
  await waitForText('Depósito principal: 3 · Palermo: 1')
  expect(portal.pageErrors).toEqual([])
})
