/*
 * Checks the card payouts tab by comparing what it says in different places. The number on the
 * late tile must equal the filtered rows, and the footer's total must equal the lines of the file.
 * A calendar entry must set the filters for its day and its processor.
 */
import { readFile } from 'node:fs/promises'
import { expect, test } from 'vitest'
import { openPortal } from '#tests/support/portal.ts'

test('the owner finds the late payouts, opens one, and downloads all payouts', async () => {
  await using portal = await openPortal({ as: 'admin', today: '2026-06-18', path: '/s/ventas' })
  const { page } = portal
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
  await page.getByRole('tab', { name: 'Acreditaciones' }).click()

  const tile = button(/^Atrasado s\/ vencimiento/)
  const [, late] = (await tile.innerText()).match(/(\d+) liqs\./) ?? []
  await tile.press('Enter')
  await page.getByText(`Mostrando ${late} de ${late} liquidaciones`).waitFor()
  // If the tile's text did not match, `late` would be undefined and this would compare with NaN,
  // which no count equals.
  expect(await page.getByRole('cell', { name: 'Atrasada', exact: true }).count()).toBe(Number(late))
  await button(/^Ver detalle de/)
    .first()
    .click()
  await page.getByText('Arancel').first().waitFor()

  await button('Todas').click()
  const footer = page.getByText(/^Mostrando \d+ de \d{3} /)
  // In "Mostrando 50 de 240 …", the fourth word is the total, 240. The file then has 241 lines:
  // the header and one per payout.
  const total = Number((await footer.innerText()).split(' ')[3])
  const [file] = await Promise.all([page.waitForEvent('download'), button('CSV').click()])
  expect(file.suggestedFilename()).toBe('cobros-acreditaciones.csv')
  expect((await readFile(await file.path(), 'utf8')).split('\n')).toHaveLength(total + 1)

  await button('Calendario mensual').click()
  await button(/^Payway · 01\/06\/2026/).click()
  await button('01/06/2026').waitFor()
  expect(await page.getByTitle('Quitar este filtro').allInnerTexts()).toEqual(['01/06/2026', 'Payway'])
  // The `\1` requires the same digit twice, as in "Mostrando 3 de 3", so all matches are on
  // screen.
  await page.getByText(/^Mostrando (\d) de \1 /).waitFor()
  expect(portal.pageErrors).toEqual([])
})
