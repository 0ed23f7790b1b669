import { expect, test } from 'vitest'
import { openPortal } from '#tests/support/portal.ts'

test("an accountant uploads a client's documents, opens that client and finishes its month", async () => {
  await using portal = await openPortal({ as: 'contador', path: '/estudio', today: '2026-06-18' })
  const { page } = portal
  const press = (name: string) => page.getByRole('button', { name, exact: true }).first().click()
  const client = page.getByLabel('Higiene Ribera', { exact: true })

  await client.getByText('0 bloqueos · 2 advertencias').waitFor()
  await page.getByRole('tab', { name: 'Matriz mensual (junio 2026)' }).click()
  await client.getByRole('button', { name: 'Cargas sociales' }).click()
  await client.getByText('Documentación al día').waitFor()

  await press('Entrar a Higiene Ribera')
  await page.getByRole('link', { name: 'Cierre de mes' }).click()
  await page.getByRole('heading', { name: 'Revisá las advertencias antes de cerrar' }).waitFor()
  await press('Posponer 3 d')
  await page.getByRole('button', { name: 'Pendientes (1)' }).waitFor()
  await press('Pospuestas (1)')
  await press('Reabrir')
  for (const left of [2, 1]) {
    await press(`Pendientes (${left})`)
    await press('Resolver')
  }
  await page.getByRole('heading', { name: 'Listo para cerrar el período' }).waitFor()
  expect(portal.pageErrors).toEqual([])
})
