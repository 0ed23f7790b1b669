import { expect, test } from 'vitest'
import { openPortal } from '#tests/support/portal.ts'

test('code that did not arrive is really fetched again on each retry', async () => {
  await using portal = await openPortal({ as: 'admin' })
  const { page } = portal
  const retry = page.getByRole('button', { name: 'Volver a intentar' })
  await page.route('**/SettingsWindow-*', (route) => route.abort())
  await page.getByRole('button', { name: 'Configuración' }).click()
  await retry.click()
  await page.getByRole('button', { name: 'Volver a cargar la página' }).waitFor()

  await page.unrouteAll()
  await retry.click()
  await page.getByRole('dialog', { name: 'Cuenta' }).waitFor()
  expect(portal.pageErrors).toEqual([])
})

test('a section that is first opened while the server restarts appears as soon as it is back', async () => {
  await using portal = await openPortal({ as: 'admin' })
  const { page } = portal
  await page.route('**/StockPage-*', (route) => route.fulfill({ status: 502 }), { times: 2 })
  await page.getByRole('link', { name: 'Stock', exact: true }).click()
  await page.getByRole('button', { name: 'Nuevo producto' }).waitFor()
})
