import { readFile } from 'node:fs/promises'
import { expect, test } from 'vitest'
import { openPortal } from '#tests/support/portal.ts'

test('the owner downloads a result in dollars, and looks up which accounts have dollars', async () => {
  await using portal = await openPortal({ as: 'admin', today: '2026-06-18', path: '/s/resultado' })
  const { page } = portal
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
  await button('USD').click()
  const shown = await page
    .getByRole('row', { name: /^Resultado operativo -USD/ })
    .getByRole('cell')
    .nth(1)
    .innerText()
  const [file] = await Promise.all([page.waitForEvent('download'), button('CSV').click()])
  expect(file.suggestedFilename()).toBe('rentabilidad-2026-05-01-2026-05-31.csv')
  const [label, amount] = (await readFile(await file.path(), 'utf8')).split('\n').at(-1)?.split(',') ?? []
  expect([label, Number(amount)]).toEqual(['Resultado operativo', Number(shown.replace(/[^-\d]/g, '')) / 100])

  await page.goto('/s/inversiones')
  await button(/^USD /).click()
  await button('Ver detalle de Fondo Renta en Dólares').press('Enter')
  await page.getByText('Cuenta comitente / inversión').waitFor()

  await page.getByRole('tab', { name: 'Cartera' }).click()
  await page.getByLabel('Cuenta de inversiones').click()
  await page.getByRole('option', { name: 'Reserva' }).click()
  await page.getByText('3 posiciones', { exact: true }).waitFor()
  await page.getByRole('tab', { name: 'Movimientos' }).click()
  await page.getByRole('cell', { name: 'Aporte', exact: true }).first().waitFor()
  expect(await page.getByRole('cell', { name: 'Comitente principal' }).count()).toBe(0)
  expect(portal.pageErrors).toEqual([])
})
