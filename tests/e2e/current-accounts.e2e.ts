import { readFile } from 'node:fs/promises'
import { expect, test } from 'vitest'
import { openPortal } from '#tests/support/portal.ts'

const centsIn = (text = '') => Number(text.replace(/\D/g, ''))

test('two customers call, and their payments are registered', async () => {
  await using portal = await openPortal({ as: 'admin', today: '2026-06-18', path: '/s/cobranzas' })
  const { page } = portal
  await page.getByRole('tab', { name: 'Cuentas corrientes' }).click()
  const rows = page.getByRole('row', { name: /abiertos/ })
  await rows.first().waitFor()
  const owedBy = async (cuit: string) =>
    centsIn(await rows.filter({ hasText: cuit }).getByRole('cell').nth(3).innerText())
  const callers = (await rows.allInnerTexts()).flatMap((row) => row.match(/\d\d-\d{8}-\d/) ?? []).slice(0, 2)
  const before = await Promise.all(callers.map(owedBy))
  expect(callers).toHaveLength(2)

  const search = page.getByRole('searchbox', { name: /^Buscar nombre/ })
  for (const [turn, cuit] of callers.entries()) {
    await search.fill(cuit)
    await rows.filter({ hasText: cuit }).click()
    await page.getByRole('button', { name: 'Registrar cobro' }).click()
    await page.getByLabel('Importe (ARS)').and(page.locator(':focus')).waitFor()
    await page.keyboard.type('1.000,50')
    await page.keyboard.press('Enter')
    await page.locator('[data-statement]:focus').getByText('COB-2026-06-18-100050').waitFor()
    await expect.poll(() => owedBy(cuit)).toBe((before[turn] ?? 0) - 100_050)
  }

  await search.fill('')
  const footer = await page.getByText(/^Mostrando \d+ de \d{3} cuentas/).innerText()
  const [file] = await Promise.all([page.waitForEvent('download'), page.getByRole('button', { name: 'CSV' }).click()])
  expect(file.suggestedFilename()).toBe('cuentas-corrientes-clientes-ARS.csv')
  expect((await readFile(await file.path(), 'utf8')).split('\n')).toHaveLength(Number(footer.split(' ')[3]) + 1)
  expect(portal.pageErrors).toEqual([])
})
