/*
 * Renders the whole online sales screen against fake server responses and checks what the user
 * sees and which request bodies are sent. `open` supplies a default setup with two accounts, a
 * policy and four orders, and each test overrides just the responses or permissions it is about.
 * The expectations on `posted()` compare bodies in the order of sending, so the sequence of clicks
 * in a test matters.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import type { InvoicingProduct, InvoicingSetup } from '#core/api/invoicing/setupRecords.ts'
import { errorResponse } from '#tests/support/fakeServer.ts'
import { SETUP } from '../samples.fixture.ts'
import {
  chooseOption,
  clickInDialog,
  expectVisibleText,
  findButton,
  findLabeledField,
  type Responses,
  renderInvoicingScreen,
} from '../screen.fixture.tsx'
import { OnlineSales } from './OnlineSales.tsx'

/**
 * The rate of 1050 basis points is what the option text later shows as "IVA 10.5%", since 1050 /
 * 100 = 10.5.
 */
const PRODUCT = { kind: 'product', unitPriceCents: 1, taxType: 'taxed', vatBp: 1050, active: true } as const
/**
 * One product for each case of the currency filter: `p1` has no currency and counts as ARS, `p2`
 * matches a USD order, and `p3` matches the currency but is inactive.
 */
const products: InvoicingProduct[] = [
  { ...PRODUCT, id: 'p1', name: 'Resma' },
  { ...PRODUCT, id: 'p2', name: 'Selladora', currency: 'USD' },
  { ...PRODUCT, id: 'p3', name: 'Vieja', currency: 'USD', active: false },
]
/**
 * The base has no invoice, so an order that spreads it can still be prepared unless it adds one.
 */
const PAID = { date: '15/06/2026', customer: 'Ana', totalCents: 12_100, currency: 'ARS', status: 'paid' }
/**
 * Order 1 has a line to link and no invoice, order 2 is finished, order 3 can be refreshed, and
 * order 4 lacks customer and currency to show the texts for missing data.
 */
const ORDERS = [
  { ...PAID, id: '1', currency: 'USD', items: [{ key: 'k', name: 'Máquina', quantity: 1, priceCents: 12_100 }] },
  { ...PAID, id: '2', invoiceId: 'f2', invoiceState: 'issued' },
  { ...PAID, id: '3', invoiceId: 'f3', invoiceState: 'rejected' },
  { id: '4', totalCents: 500, status: 'cancelled' },
]
const ACCOUNTS = [
  { id: 'a', name: 'Oficial' },
  { id: 'b', name: 'Saldos' },
]

/**
 * `responses` is spread after the defaults, so a test can replace a route by repeating its key.
 * The keys are relative to `/api/commerce`. `setup` likewise overrides single fields of the sample
 * setup.
 */
const open = (responses: Responses = {}, setup?: Partial<InvoicingSetup>) =>
  renderInvoicingScreen(
    <OnlineSales setup={{ ...SETUP, products, ...setup }} />,
    {
      'GET /mercadolibre': { available: true, accounts: ACCOUNTS },
      'GET /accounts/a/policy': { issuerId: 'real', prepare: true, autoEmit: true },
      'PUT /accounts/a/policy': {},
      'GET /accounts/a/orders': { items: ORDERS, total: 4, pages: 1 },
      ...responses,
    },
    undefined,
    '/api/commerce',
  )
/**
 * The pattern matches only the start of the name, so an order 10 would also match `row(1)`. Keep
 * the sample ids to one digit.
 */
const row = (id: number) => page.getByRole('row', { name: new RegExp(`^Pedido ${id}`) })
const save = findButton('Guardar preferencias')

test('each order shows only the actions that its state allows, and a new draft is opened', async () => {
  const { posted, router } = await open({
    'PUT /accounts/a/products': {},
    'POST /accounts/a/orders/1/prepare': { id: 'f/1' },
    'POST /accounts/a/orders/3/prepare': { id: 'f3' },
  })
  // The `$` matters: it proves that no refresh button follows the link of an issued invoice.
  await expect.element(row(2)).toMatchTextContent(/PagadoVer comprobante$/)
  // Order 4 has 500 cents and no currency, which gives "Moneda pendiente 5,00" instead of an
  // amount in pesos.
  await expect.element(row(4)).toMatchTextContent(/pendientesMoneda pendiente 5,00CanceladoSin comprobante$/)
  // No row is given because order 3, with its rejected invoice, is the only one that offers a
  // refresh.
  await findButton('Actualizar borrador').click()
  await clickInDialog('Actualizar borrador')

  await findButton(/^Pedido 1/).click()
  await page.getByRole('combobox', { name: /^Producto de tu catálogo/ }).click()
  const optionTexts = () =>
    page
      .getByRole('option')
      .elements()
      .map(({ textContent }) => textContent)
  // Order 1 is in USD, so of the three products only `p2` remains, after the placeholder.
  await expect.poll(optionTexts).toEqual(['Elegí un producto', 'Selladora · IVA 10.5%'])
  await page.getByRole('option', { name: /^Selladora/ }).click()
  await row(1).getByRole('button', { name: 'Preparar borrador' }).click()
  // The slash in the draft id `f/1` checks that the id is encoded when it is put into the address.
  await expect.poll(() => router.state.location.search).toBe('?invoice=f%2F1')
  // The bodies belong to refreshing order 3, linking the product and preparing order 1. Only the
  // refresh is confirmed, because only it replaces an existing draft.
  expect(posted()).toEqual([{ confirmed: true }, { key: 'k', productId: 'p2' }, { confirmed: false }])
})

// The second issuer's option carries the suffix "· Prueba", which the form adds to issuers in
// homologation mode.
test.each([
  ['Cruz del Sur', 'real', 'comprobantes reales'],
  ['Pruebas · Prueba', 'test', 'comprobantes de prueba'],
])('confirming automatic issuing from %s says if the invoices are real', async (issuer, issuerId, promised) => {
  const { posted } = await open()
  await chooseOption('Emisor de tus pedidos', 'Elegí tu emisor')
  // The default policy has `prepare` switched on, and that cannot be saved without an issuer.
  await expect.element(save).toBeDisabled()
  await chooseOption('Emisor de tus pedidos', issuer)
  await save.click()
  await expectVisibleText(new RegExp(`^Vamos a emitir ${promised} de los pedidos`))
  await clickInDialog('Autorizar emisión automática')
  // `confirmed` is true because `prepare` is on and the dialog was accepted.
  await expect.poll(posted).toEqual([{ issuerId, prepare: true, autoEmit: true, confirmed: true }])
})

test('after a lost response, the page says that the authorization may have been saved', async () => {
  // After a 502 the client cannot tell if the save was applied, and `savePolicy` has no check that
  // could find out.
  await open({ 'PUT /accounts/a/policy': errorResponse(502) })
  await save.click()
  await clickInDialog('Autorizar emisión automática')
  await expectVisibleText(/Aun así, puede/)
})

test('without the permission to issue, automatic issuing can only be switched off', async () => {
  const { posted } = await open({}, { canEmit: false })
  const automatic = findLabeledField('Emitir automáticamente los pedidos completos')
  // The stored policy already has automatic issuing on, and saving it would renew an authorization
  // this user may not give. The checkbox stays enabled so that it can be switched off.
  await expect.element(save).toBeDisabled()
  await expect.element(automatic).toBeEnabled()
  // Unticking this also clears automatic issuing, so the save needs neither the permission nor a
  // dialog.
  await findLabeledField('Preparar borradores de pedidos pagados').click()
  await save.click()
  await expect.poll(posted).toEqual([{ issuerId: 'real', prepare: false, autoEmit: false, confirmed: false }])
  // Ticking it again does not bring automatic issuing back, and without the permission that
  // checkbox is now locked.
  await findLabeledField('Preparar borradores de pedidos pagados').click()
  await expect.element(automatic).toBeDisabled()
})

test("the application's secret is never shown, and only sent if a new one was typed", async () => {
  const application = { clientId: 'app-1', hasSecret: true, callback: 'https://brivok.example/back' }
  const { posted } = await open(
    { 'GET /mercadolibre/app': application, 'PUT /mercadolibre/app': {} },
    { isGlobalAdmin: true },
  )
  await page.getByText('Revisar la aplicación del sistema').click()
  const [secret, keep] = [findLabeledField('Secreto nuevo (opcional)'), findButton('Guardar aplicación')]
  await expect.element(secret).toHaveValue('')
  await keep.click()
  // With the field left empty, the body has no `clientSecret`, so it does not ask for a new
  // secret.
  await expect.poll(posted).toEqual([{ clientId: 'app-1' }])
  await secret.fill('s3creto')
  await keep.click()
  // Waiting for the field to empty comes first, because the next line reads `posted()` once,
  // without polling.
  await expect.element(secret).toHaveValue('')
  expect(posted()[1]).toEqual({ clientId: 'app-1', clientSecret: 's3creto' })
})

test('after disconnecting an account, the next one is shown with its own orders', async () => {
  // The copy is needed because the fake DELETE removes the first element, which would otherwise
  // change `ACCOUNTS` for the later tests.
  const accounts = [...ACCOUNTS]
  await open({
    'GET /mercadolibre': () => ({ available: false, accounts }),
    'DELETE /accounts/a': () => accounts.shift(),
    'GET /accounts/b/orders': { items: [], total: 0, pages: 0 },
  })
  await findButton('Desconectar').click()
  await clickInDialog('Desconectar')
  await expectVisibleText('Los pedidos aparecerán cuando termine la primera actualización.')
  // `available: false` blocks new connections but did not block disconnecting, whose button does
  // not depend on it.
  await expect.element(findButton('Conectar cuenta de Mercado Libre')).toBeDisabled()
})

test('unsaved settings of an account are kept while another account is shown', async () => {
  await open({ 'GET /accounts/b/policy': {}, 'GET /accounts/b/orders': { items: [], total: 0, pages: 0 } })
  const prepareCheckbox = findLabeledField('Preparar borradores de pedidos pagados')
  await prepareCheckbox.click()
  await chooseOption('Cuenta de Mercado Libre', 'Saldos')
  await expectVisibleText('Los pedidos aparecerán cuando termine la primera actualización.')
  await chooseOption('Cuenta de Mercado Libre', 'Oficial')
  // The stored policy has this ticked, so a panel that had been mounted anew would show it checked
  // again.
  await expect.element(prepareCheckbox).not.toBeChecked()
})

test('an outdated desktop program asks for an update and does not start to connect', async () => {
  // An empty object stands for a desktop program that does not know the operation for connecting.
  vi.stubGlobal('brivokDesktop', {})
  const { posted } = await open()
  await findButton('Conectar cuenta de Mercado Libre').click()
  await expectVisibleText('Actualizá BRIVOK para conectar Mercado Libre desde la app.')
  expect(posted()).toEqual([])
})
