/*
 * Follows the treasurer through the checks screen: from an alert to the bounced check, from a
 * bank's row to its list and file, and on to the agenda. The number of checks is read from the
 * bank's row and must return in the list's label and in the CSV, so a filter that is lost in
 * between is noticed.
 */
import { readFile } from 'node:fs/promises'
import { expect, test } from 'vitest'
import { openPortal } from '#tests/support/portal.ts'

test("the treasurer opens a bounced check from its alert, downloads a bank's checks and changes the agenda's month", async () => {
  await using portal = await openPortal({ as: 'admin', today: '2026-06-18', path: '/s/cheques' })
  const { page } = portal
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })

  await button(/^1 cheque rechazado/).click()
  await page.getByText('Mostrando 1 de 1 cheques').waitFor()
  await button(/^Ver detalle de/).click()
  await page.getByText('Se anuló el cobro hecho con este cheque.').waitFor()

  await button(/^Todos \d/).click()
  await button(/^Por banco/).click()
  const bank = page.getByRole('row', { name: /Galicia/ })
  const count = Number(await bank.getByRole('cell').nth(6).innerText())
  expect(count).toBeGreaterThan(100)
  await bank.click()
  await button(`Listado ${count}`).waitFor()
  const [file] = await Promise.all([page.waitForEvent('download'), button('CSV').first().click()])
  expect(file.suggestedFilename()).toBe('cheques_2026-06-18.csv')
  // The header line is dropped. Comparing the fourth field of all other lines with `count` copies
  // of the name checks the number of lines too, and an empty line at the end would fail.
  const [, ...lines] = (await readFile(await file.path(), 'utf8')).split('\r\n')
  expect(lines.map((line) => line.split(';')[3])).toEqual(Array(count).fill('Banco Galicia'))

  await button(/^Quitar filtro de banco/).click()
  await button('Agenda').click()
  await button('Este mes').waitFor({ state: 'hidden' })
  await button('Siguiente').click()
  await button(/140\.000\.000,00/)
    .first()
    .waitFor()
  await button(/^Listado/).click()
  await button('Este mes').waitFor()
  expect(portal.pageErrors).toEqual([])
})
