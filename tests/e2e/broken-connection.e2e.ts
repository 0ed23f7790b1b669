import { once } from 'node:events'
import { type AddressInfo, connect, createServer } from 'node:net'
import { expect, onTestFinished, test } from 'vitest'
import { openPortal } from '#tests/support/portal.ts'

/** So late that a server with a short time limit for repeated payments would book a second one. */
const BREAK_AFTER_MS = 1200

/**
 * Starts a proxy that passes everything on, except for the response to the first payment: it keeps that response, and
 * later breaks the connection.
 */
async function startBreakingProxy(serverOrigin: string) {
  let hasBroken = false
  const proxy = createServer((browser) => {
    const server = connect(Number(new URL(serverOrigin).port), '127.0.0.1')
    let isPayment = false
    browser.on('data', (request) => {
      isPayment ||= !hasBroken && /^POST \S+\/payments /.test(request.toString('latin1'))
      server.write(request)
    })
    server.on('data', (response) => {
      if (!isPayment) return browser.write(response)
      hasBroken = true
      setTimeout(() => browser.destroy(), BREAK_AFTER_MS)
    })
    for (const [socket, other] of [
      [browser, server],
      [server, browser],
    ] as const)
      socket.on('error', () => {}).on('close', () => other.destroy())
  })
  await once(proxy.listen(0, '127.0.0.1'), 'listening')
  onTestFinished(() => void proxy.close())
  return { origin: `http://localhost:${(proxy.address() as AddressInfo).port}`, hasBroken: () => hasBroken }
}

test('one click pays once although the connection breaks late, and the same payment can be entered again after it was voided', async () => {
  await using portal = await openPortal({ as: 'admin', path: null })
  const { page } = portal
  const proxy = await startBreakingProxy(portal.origin)
  const { items } = await (await page.request.get('/api/invoicing/invoices?state=issued')).json()
  await page.goto(`${proxy.origin}/facturacion?invoice=${items[0].id}`)
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click()
  const storedPayments = async () => (await page.request.get(`/api/invoicing/invoices/${items[0].id}/payments`)).json()
  async function pay() {
    await press('Registrar cobro')
    await page.getByLabel('Importe cobrado').fill('500')
    await page.getByLabel('Referencia del cobro').fill('Op. 4471')
    await press('Guardar cobro')
    await page.getByLabel('Importe cobrado').waitFor({ state: 'hidden' })
  }

  await page.getByRole('tab', { name: 'Cobros', exact: true }).click()
  await pay()
  expect(proxy.hasBroken()).toBe(true)
  expect(await storedPayments()).toHaveLength(1)

  await press('Anular')
  await press('Anular cobro')
  await page.getByText('Anulado').waitFor()
  await pay()
  expect(await storedPayments()).toHaveLength(2)
  expect(portal.pageErrors).toEqual([])
})
