import type { Locator } from 'playwright'
import { expect, test } from 'vitest'
import { openPortal } from '#tests/support/portal.ts'

test("on Monday the owner sees the week's bills, marks the gas bill as paid, undoes that, and the page of utility bills shows the same", async () => {
  await using portal = await openPortal({ as: 'admin', today: '2026-06-15', path: '/s/vencimientos' })
  const { page } = portal
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
  const week = button(/^Vencen en 7 días/)
  const due = Number(await week.getByText(/^\d+$/).innerText())
  await week.click()
  await page.getByText(`Mostrando ${due} de ${due} comprobantes`).waitFor()

  const gas = page.getByRole('row', { name: /Vence hoy.*Metrogas/ })
  const number = await gas.getByText(/^\d+-\d+$/).innerText()
  await gas.click()
  await page.getByText('Sin débito bancario vinculado todavía.').waitFor()
  await button('Marcar pagada').click()
  await week.getByText(`${due - 1}`, { exact: true }).waitFor()

  await button('Agenda de vencimientos').click()
  await button(/^15 /).click()
  await page.getByRole('dialog').getByRole('listitem').filter({ hasText: number }).getByText('Pagada').waitFor()

  await button('Cerrar').click()
  await button('Facturas recibidas').click()
  await button('Pagadas').click()
  await page.getByRole('searchbox', { name: /^Buscar proveedor/ }).fill(number)
  await button('Quitar marca pagada').click()
  await week.getByText(`${due}`, { exact: true }).waitFor()

  await page.goto('/servicios')
  await page.getByRole('row').filter({ hasText: number }).getByText('Por vencer').waitFor()
  expect(portal.pageErrors).toEqual([])
})

test('on a small laptop the first bill is visible above the assistant', async () => {
  await using portal = await openPortal({ as: 'admin', path: '/s/vencimientos', width: 1366, height: 768 })
  const edges = async (box: Locator) => (await box.boundingBox()) ?? { y: 0, height: 0 }
  const bill = portal.page.locator('tbody tr').first()
  await bill.waitFor()
  const { y, height } = await edges(bill)
  expect(y + height).toBeLessThan((await edges(portal.page.getByRole('button', { name: 'Enviar' }))).y)
})
