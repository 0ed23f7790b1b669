import type { QueryClient } from '@tanstack/react-query'
import { expect, onTestFinished, test } from 'vitest'
import { page } from 'vitest/browser'
import { queryClient } from '#core/queryClient.ts'
import { setLanguage } from '#locale/language.ts'
import { errorResponse, fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { SUBMISSION, VIEW } from './clientPortal.fixture.ts'
import { PublicPortalPage } from './PublicPortalPage.tsx'

const button = (name: string) => page.getByRole('button', { name })
const expectVisible = (text: string | RegExp) => expect.element(page.getByText(text)).toBeVisible()
const amount = page.getByRole('textbox', { name: 'Importe' })
const offline = () => Promise.reject(new TypeError('Failed to fetch'))
const showing = (changes?: object) => () => ({ portal: { ...VIEW, ...changes } })

/** Opens the page. Tests can change the server's responses later. The response to a submission is never read. */
async function open(view: () => unknown = showing(), cache?: QueryClient) {
  const server = { view, submit: (): unknown => new Response(null, { status: 204 }) }
  const requests = fakeServer({
    'GET /api/public/portal/a%20b': () => server.view(),
    'POST /api/public/portal/a%20b/submit': () => server.submit(),
  })
  await renderScreen(<PublicPortalPage />, { at: '/portal/a%20b', route: '/portal/:token', cache })
  return { server, sent: () => requests.filter(({ method }) => method === 'POST').map(({ body }) => body) }
}

async function send(typed: string) {
  await amount.fill(typed)
  await button('Enviar aviso').click()
}

test.each([
  ['a network error', offline],
  ['a server error', errorResponse(502)],
  ['too many requests', errorResponse(429)],
  ['an HTML page instead of data', () => new Response('<html>')],
])('after %s, the user can retry, and the page does not say that the link has expired', async (_, outage) => {
  const { server } = await open(outage)
  await expectVisible('No pudimos abrir el portal')
  server.view = showing()
  await button('Volver a intentar').click()
  await expectVisible('Saldo en pesos')
})

test('the page is in Spanish for everyone, even for users who use the portal in another language', async () => {
  setLanguage('en')
  await open()
  await send('mil')
  await expectVisible(/^Escribí el importe/)
})

test('reloading needs confirmation while a submission is typed, but not after it has been sent', async () => {
  await open()
  const reloads = () => dispatchEvent(new Event('beforeunload', { cancelable: true }))
  await amount.fill('500')
  expect(reloads()).toBe(false)
  await button('Enviar aviso').click()
  await expectVisible(/Recibimos tu aviso/)
  expect(reloads()).toBe(true)
})

test('returning to the open page refreshes the balances', async () => {
  const { server } = await open(showing({ saldoArsCentavos: 0, saldoUsdCentavos: 12_345 }), queryClient)
  onTestFinished(() => queryClient.clear())
  await expectVisible(/^US\$\s123,45$/)
  server.view = showing({ saldoArsCentavos: 0 })
  dispatchEvent(new Event('visibilitychange'))
  await expect.element(page.getByText('Saldo en dólares')).not.toBeInTheDocument()
})

test('the confirmation of a submission stays during an outage, and only a rejected token closes the page', async () => {
  const { server } = await open()
  await expectVisible('Saldo en pesos')
  server.view = offline
  await send('500')
  await expectVisible(/No pudimos actualizar tu cuenta/)
  await expectVisible(/Recibimos tu aviso/)
  await expect.element(amount).toHaveValue('')
  server.view = errorResponse(404, 'Revocado')
  await button('Volver a intentar').click()
  await expectVisible('Enlace no disponible')
})

test.each([
  ['cliente', 'aviso_pago'],
  ['proveedor', 'comprobante'],
])('a %s sends the default kind of submission as %s, and an invalid amount is never sent', async (tipo, tipoEnvio) => {
  const { sent } = await open(showing({ tipo }))
  await page.getByRole('combobox', { name: 'Moneda' }).click()
  await page.getByRole('option', { name: 'USD' }).click()
  await page.getByRole('textbox', { name: 'Referencia' }).fill('FC 7')
  await send('mil')
  await send('12.000')
  await expectVisible(/Recibimos tu aviso/)
  expect(sent()).toEqual([
    { tipoEnvio, moneda: 'USD', montoCentavos: 1_200_000, medio: 'Transferencia bancaria', referencia: 'FC 7' },
  ])
})

test('after a lost response the amount is kept, and sending it again needs confirmation', async () => {
  const { server } = await open()
  await expectVisible('Saldo en pesos')
  server.submit = offline
  await send('500')
  await expectVisible(/Quizás tu aviso ya llegó/)
  await expect.element(amount).toHaveValue('500,00')
  await button('Enviar aviso').click()
  await expectVisible('Quizás ya esté hecho')
})

test.each([
  ['https://example.com/pagar', ['https://example.com/pagar']],
  ['javascript:alert(1)', []],
])('the payment link %s is a link only if its URL is safe', async (linkPagoUrl, addresses) => {
  await open(showing({ linkPagoUrl }))
  await expectVisible(addresses.length ? 'Pagar online' : linkPagoUrl)
  const links = page.getByRole('main').getByRole('link').elements()
  expect(links.map((link) => link.getAttribute('href'))).toEqual(addresses)
})

test('balances in pesos and dollars are separate, and a voucher shows both its total and its open amount', async () => {
  const { comprobantes } = VIEW
  const credit = { ...comprobantes[1], id: 'nc', numero: 'NC-7', saldoCentavos: -30_000 }
  const statement = { comprobantes: [credit, ...comprobantes], enviosRecientes: [SUBMISSION] }
  await open(showing({ saldoUsdCentavos: 12_345, ...statement }))
  await expectVisible(/^US\$\s1\.234,56$/)
  await expect.element(page.getByRole('row', { name: /NC-7/ })).toMatchTextContent(/-\$\s300,00/)
  await expectVisible('Saldo en dólares')
  const owed = page.getByRole('definition').elements()
  expect(owed.map(({ textContent }) => textContent?.replace('\u00a0', ' '))).toEqual(['$ 45.000,00', 'US$ 123,45'])
  await expect.element(page.getByRole('row', { name: /00003-00002601/ })).toMatchTextContent(/8\.000,00.*5\.000,00/)
})

test.each([
  ['cliente', 'A tu favor'],
  ['proveedor', 'A nuestro favor'],
])('for a %s, a negative balance is labeled with the party in whose favor it is', async (tipo, whose) => {
  await open(showing({ tipo, saldoArsCentavos: -12_345 }))
  await expectVisible(whose)
})
