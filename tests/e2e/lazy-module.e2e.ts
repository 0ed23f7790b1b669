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

test('the page that one leaves is gone at once, however late the next one comes', async () => {
  await using portal = await openPortal({ as: 'admin', path: '/pos' })
  const { page } = portal
  await page.getByText('Bobina de papel industrial 400 m').waitFor()
  const late = Promise.withResolvers<void>()
  await page.route('**/ComprasPage-*', (route) => late.promise.then(() => route.fallback()))
  await page.getByRole('link', { name: 'Compras', exact: true }).click()
  // Or the next scan would land on a ticket that is lost with its page.
  await page.getByText('Ticket actual').waitFor({ state: 'detached' })
  await page.goBack()
  await page.getByText('Ticket actual').waitFor()
  await page.goForward()
  late.resolve()
  await page.getByRole('heading', { name: 'Compras' }).first().waitFor()
})

test('a section that is first opened while the server restarts appears as soon as it is back', async () => {
  await using portal = await openPortal({ as: 'admin' })
  const { page } = portal
  await page.route('**/StockPage-*', (route) => route.fulfill({ status: 502 }), { times: 2 })
  await page.getByRole('link', { name: 'Stock', exact: true }).click()
  await page.getByRole('button', { name: 'Nuevo producto' }).waitFor()
})
