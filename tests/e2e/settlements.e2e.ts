/*
 * Walks an admin through the settlements tab, from the alert about a settlement that does not add
 * up to its detail row, its CSV and the totals by branch. The amount and number read from the
 * alert are what the later steps look for, so the order of the steps matters. The end compares a
 * branch's net amount with the tab that opens from its row.
 */
import { readFile } from 'node:fs/promises'
import { expect, test } from 'vitest'
import { openPortal } from '#tests/support/portal.ts'

test('the owner finds the settlement that does not add up, and downloads it', async () => {
  await using portal = await openPortal({ as: 'admin', today: '2026-06-18', path: '/s/ventas' })
  const { page } = portal
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
  await page.getByRole('tab', { name: 'Liquidaciones' }).click()
  await button('Mes anterior').click()
  // With today fixed at 18 June 2026, a row of 29 May shows that the previous month has loaded.
  await page
    .getByRole('cell', { name: /^29\/05\/2026/ })
    .first()
    .waitFor()

  const alert = button(/^Liquidaciones que no cierran/)
  // The `s` flag lets `.+` cross the line breaks of the alert. Without a match both values are
  // undefined, and the search for the toggle then fails.
  const [, amount, number] = (await alert.innerText()).match(/(\$\s[\d.,]+).+N\.º\s(\d+)/s) ?? []
  await alert.click()
  await page.getByText('Mostrando 1 de 1 liquidaciones').waitFor()
  const toggle = button(`Ver detalle de ${number}`)
  await toggle.press('Enter')
  await page.getByText(`Diferencia entre bruto, descuentos y neto: ${amount}`).waitFor()
  // Opening the detail with the keyboard must leave the focus on the toggle.
  expect(await toggle.and(page.locator(':focus')).count()).toBe(1)

  const [file] = await Promise.all([page.waitForEvent('download'), button('Descargar CSV').click()])
  expect(file.suggestedFilename()).toMatch(new RegExp(`^liquidacion_\\w+_${number}.csv$`))
  expect(await readFile(await file.path(), 'utf8')).toMatch(/\r\nResumen;.+\r\nComisión;Arancel;.+\r\nVenta;/s)

  await page.getByRole('tab', { name: /^Todas/ }).click()
  await button('Por sucursal').click()
  const store = page.getByRole('row', { name: /Quilmes/ })
  const net = await store.getByRole('cell').last().innerText()
  await store.click()
  await page
    .getByRole('tab', { name: `(${net})` })
    .first()
    .waitFor()
  await button('Sucursal: Quilmes').waitFor()
  expect(portal.pageErrors).toEqual([])
})
