import { readFile } from 'node:fs/promises'
import type { Page } from 'playwright'
import { expect, test } from 'vitest'
import { openPortal } from '#tests/support/portal.ts'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const rows = (page: Page) => page.locator('[aria-busy=false] > .worktable tbody tr')

test("a bookkeeper follows the chat's card, matches a check by hand, renames, exports and undoes it", async () => {
  await using portal = await openPortal({ as: 'admin', path: '/c/conciliar', today: '2026-06-18' })
  const { page } = portal
  await page.getByText('Ver en Conciliación bancaria').click()
  await page.waitForURL(/\/s\/conciliacion-bancaria\?corrida=galicia-/)
  await page.getByRole('button', { name: /^Pendientes/ }).click()

  const colleague = await portal.context.newPage()
  await colleague.goto(page.url())
  await colleague.getByRole('button', { name: /^Pendientes/ }).click()
  await rows(colleague).first().getByRole('checkbox').check()

  await page.bringToFront()
  await button(page, 'Más').last().click()
  await page.getByRole('menuitem', { name: 'Pantalla completa' }).click()
  const booked = rows(page)
    .filter({ hasText: 'Libro mayor' })
    .filter({ hasText: /cheque/i })
    .first()
  const amount = /[\d.]+,\d\d/.exec(await booked.innerText())?.[0] ?? ''
  await page.getByRole('searchbox', { name: /Buscar movimientos/ }).fill(amount)
  await page.getByText('2 cargados · 2 encontrados').waitFor()
  await rows(page).first().press('Shift+ArrowDown')
  expect(await page.getByRole('region', { name: 'Selección de movimientos' }).innerText()).toMatch(
    /Diferencia: \$\s0,00/,
  )
  await button(page, 'Conciliar selección').click()
  await button(page, 'Marcar como conciliados').click()

  const group = page.getByRole('listitem').filter({ hasText: 'Manual ·' })
  await group.getByRole('button', { name: 'Editar título' }).click()
  await page.getByRole('textbox', { name: /título/i }).fill('Cheque de junio')
  await button(page, 'Guardar').click()
  await group.filter({ hasText: 'Cheque de junio' }).getByRole('button', { name: 'Ver detalle' }).click()
  const [file] = await Promise.all([page.waitForEvent('download'), button(page, 'Exportar conciliación').click()])
  expect((await readFile(await file.path(), 'utf8')).split('\r\n')).toHaveLength(3)
  await button(page, 'Desconciliar todo').click()
  await button(page, 'Confirmar').click()
  await page.getByText('Guardamos los cambios').waitFor()
  await button(page, 'Cerrar').click()
  await page.getByText('2 cargados · 2 encontrados').waitFor()
  await button(page, 'Más').last().click()
  await page.getByRole('menuitem', { name: 'Historial de cambios' }).click()
  await page
    .getByRole('listitem')
    .filter({ hasText: /Conciliación deshecha\s*Cheque de junio/ })
    .waitFor()

  await colleague.bringToFront()
  await button(colleague, 'Extracto').click()
  await colleague.getByText('Los datos cambiaron desde tu selección.').waitFor()
  expect(portal.pageErrors).toEqual([])
})
