/*
 * Compares downloaded CSV files with the figures on the page: the withholdings of one province by
 * their sum, the sales with a promotion by their number. Both use `download`, which returns the
 * suggested name and the lines after the header. The last part opens an operation whose rate is
 * unusual.
 */
import { readFile } from 'node:fs/promises'
import { expect, test } from 'vitest'
import { openPortal } from '#tests/support/portal.ts'

test("a province's withholdings are downloaded by day, and all sales with a promotion in one file", async () => {
  await using portal = await openPortal({ as: 'admin', today: '2026-06-18', path: '/s/impuestos' })
  const { page } = portal
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
  async function download(name: string) {
    const [file] = await Promise.all([page.waitForEvent('download'), button(name).click()])
    // The first line, the header, is dropped. A line break at the end of the file would count as
    // one more line in the length check below.
    const [, ...lines] = (await readFile(await file.path(), 'utf8')).split(/\r?\n/)
    return { name: file.suggestedFilename(), lines }
  }

  await page.getByText('Total descontado').waitFor()
  await button('Por provincia').click()
  await button('Ver día a día de Buenos Aires').click()
  const days = await download('Descargar CSV')
  expect(days.name).toBe('impuesto_retencion_iibb_buenos_aires.csv')
  // The amount is the last column. It must be written with a decimal point, since `Number` turns
  // "10,5" into NaN.
  const withheld = days.lines.reduce((sum, line) => sum + Number(line.split(';').at(-1)), 0)
  const shown = await page.getByRole('row', { name: /^Buenos Aires/ }).innerText()
  // The sum is written as the page writes it, for example 12345.5 as "12.345,50".
  expect(shown).toContain(withheld.toLocaleString('es-AR', { minimumFractionDigits: 2, maximumFractionDigits: 2 }))

  await page.goto('/s/ventas?vista=Promociones')
  await page.getByText('Costo financiero total').waitFor()
  // `parseInt` stops at the first character that is no digit, so "120 ops." gives 120.
  const count = Number.parseInt(await page.getByText(/^\d+ ops\.$/).innerText(), 10)
  await page.getByRole('button', { name: 'Evolución 6m' }).click()
  // More than one page of the list.
  expect(count).toBeGreaterThan(100)
  // The file must hold all operations, not just the page of the list that is loaded.
  expect((await download('CSV')).lines).toHaveLength(count)

  await page.getByRole('button', { name: 'Por plan y cuotas' }).click()
  await page
    .getByText(/^\d+ desvíos?$/)
    .first()
    .click()
  // Until the operations of this plan have loaded, those of all plans are still visible.
  await page.locator('[data-widget=promociones] [aria-busy=true]').first().waitFor({ state: 'detached' })
  await page.getByText('Atípica', { exact: true }).first().click()
  await page.getByText('Fuera de tasa habitual').waitFor()
  expect(portal.pageErrors).toEqual([])
})
