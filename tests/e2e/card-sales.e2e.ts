/*
 * Drives the card sales screen in a real browser, going from a month to one store, then to a
 * single sale and its CSV. Values read on the way become the expectations of later steps: the
 * store's count and amount must reappear in a tab, and the sale's coupon in the file and the
 * search. The steps depend on their order, because each narrows the list that the one before it
 * left.
 */
import { readFile } from 'node:fs/promises'
import { expect, test } from 'vitest'
import { openPortal } from '#tests/support/portal.ts'

test("the owner opens a month's card sales, a store and its largest sale, and downloads that sale", async () => {
  await using portal = await openPortal({ as: 'admin', today: '2026-06-18', path: '/s/ventas' })
  const { page } = portal
  const button = (name: string) => page.getByRole('button', { name, exact: true })
  await page.getByRole('tab', { name: 'Tarjetas' }).click()
  // The date is fixed at 18 June 2026, so one step back is May: 31 days here, and "05/2026" in the
  // file below.
  await button('Mes anterior').click()
  await page.getByText('31 días con actividad').waitFor()

  await button('Por sucursal').click()
  const store = page.getByRole('row', { name: /Quilmes/ })
  const [, count, ...figures] = await store.getByRole('cell').allInnerTexts()
  await store.click()
  await page.getByRole('tab', { name: `Todas ${count} (${figures.at(-1)})` }).waitFor()
  await page.getByRole('tab', { name: /En cuotas/ }).click()
  await button('Importe').click()
  // Without this wait, `first()` could still find the top row from before the sort.
  await page.locator('[aria-busy=true]').first().waitFor({ state: 'detached' })

  const largest = page.getByRole('button', { name: /^Ver detalle de/ }).first()
  const coupon = (await largest.getAttribute('aria-label'))?.split(' ').at(-1)
  await largest.click()
  await page.getByText('Costo financiación').waitFor()
  const [file] = await Promise.all([page.waitForEvent('download'), button('Descargar CSV').click()])
  expect(file.suggestedFilename()).toMatch(new RegExp(`^venta_\\w+_${coupon}.csv$`))
  expect(await readFile(await file.path(), 'utf8')).toMatch(
    new RegExp(`Operación;${coupon};\\d\\d/05/2026;.+\\.\\d\\d`),
  )

  await page.getByRole('searchbox', { name: 'Buscar en ventas' }).fill(`${coupon}`)
  await page.getByText('Mostrando 1 de 1 operaciones').waitFor()
  await button('Este mes').click()
  await page.getByText('18 días con actividad').waitFor()
  expect(await button('Sucursal: Quilmes').count()).toBe(0)
  expect(portal.pageErrors).toEqual([])
})
