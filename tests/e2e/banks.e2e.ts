import { readFile } from 'node:fs/promises'
import { expect, test } from 'vitest'
import type { SectionRecord } from '#core/api/boardRecords.ts'
import type { BankMatchList } from '#core/api/invoicing/listRecords.ts'
import { openPortal } from '#tests/support/portal.ts'

test("a bookkeeper copies a CBU, downloads an account's movements and confirms a credit as a payment", async () => {
  await using portal = await openPortal({
    as: 'admin',
    path: '/bancos/cuentas',
    today: '2026-06-18',
    browser: { permissions: ['clipboard-read', 'clipboard-write'] },
  })
  const { page } = portal
  await page.getByText('Suma parcial de 4 de 5 cuentas').waitFor()
  await page.getByLabel('Ingresos y egresos de cada día').waitFor()

  await page.getByRole('button', { name: 'Ver todas' }).click()
  const account = page.getByRole('group', { name: /Galicia · Cuenta corriente/ })
  await account.getByRole('button', { name: 'CBU' }).click()
  await account.getByRole('button', { name: 'Copiado' }).waitFor()
  expect(await page.evaluate(() => navigator.clipboard.readText())).toMatch(/^007\d{19}$/)

  const count = Number(/(\d+) movs\./.exec(await account.innerText())?.[1])
  await account.getByRole('button', { name: /Ver movimientos/ }).click()
  await page.getByText(`Mostrando 50 de ${count} movimientos`).waitFor()
  const [download] = await Promise.all([
    page.waitForEvent('download'),
    page.getByRole('button', { name: 'Exportar' }).click(),
  ])
  expect((await readFile(await download.path(), 'utf8')).trim().split('\r\n')).toHaveLength(count + 1)

  const { pending } = await page.evaluate<BankMatchList>(async () =>
    (await fetch('/api/invoicing/collections/bank-matches')).json(),
  )
  const { description = '', voucherNumber } = pending[0] ?? {}
  await page.getByRole('row', { name: description }).first().press('Enter')
  await page.getByRole('button', { name: 'Confirmar cobro' }).press('Enter')
  await page.getByRole('dialog').getByText(`${voucherNumber}.`).waitFor()
  await page.keyboard.press('Escape')
  await page.locator('tr:focus', { hasText: description }).waitFor()
  await page.getByText('2 créditos bancarios coinciden').waitFor()
  expect(portal.pageErrors).toEqual([])
})

test("next to other widgets, the tabs and the table's head stay below the section's filters", async () => {
  await using portal = await openPortal({ as: 'admin', path: null, today: '2026-06-18' })
  const { page } = portal
  await page.route('**/api/board', async (route) => {
    const sections: SectionRecord[] = await (await route.fetch()).json()
    const chart = sections.flatMap(({ widgets }) => widgets).find(({ fuente }) => fuente?.entidad === 'ventas')
    if (chart) sections.find(({ id }) => id === 'saldos')?.widgets.push({ ...chart, pestana: undefined })
    await route.fulfill({ json: sections })
  })
  await page.goto('/s/saldos')
  const tab = page.getByRole('tab', { name: 'Movimientos' })
  await tab.click()
  await page.getByRole('row').nth(30).scrollIntoViewIfNeeded()

  const stack = [
    page.getByRole('region', { name: 'Filtros' }).getByRole('searchbox'),
    tab,
    page.getByRole('columnheader', { name: 'Banco y cuenta' }),
  ]
  const boxes = await Promise.all(stack.map((part) => part.boundingBox()))
  const edges = boxes.flatMap((box) => (box ? [box.y, box.y + box.height] : []))
  expect(edges).toHaveLength(6)
  expect(edges).toEqual(edges.toSorted((a, b) => a - b))
})
