import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import type { InvoicingSetup } from '#core/api/invoicing/setupRecords.ts'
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
import { ConnectedSystems } from './ConnectedSystems.tsx'
import { CustomerRecipients } from './CustomerRecipients.tsx'

const TERMS = { id: 's1', name: 'Tienda', issuerId: 'real', voucherType: 1, active: true, autoEmit: true }
const SHOP = { ...TERMS, url: 'https://brivok.example/in/s1' }
const EVENTS = [
  { reference: 'A', state: 'queued', invoiceState: 'issued' },
  { reference: 'B', state: 'review', error: 'Falta el CUIT.' },
  { reference: 'C', state: 'done', invoiceState: 'processing', invoiceId: 'a/1' },
  { reference: 'D', state: 'done' },
]

const open = (responses: Responses, setup?: Partial<InvoicingSetup>) =>
  renderInvoicingScreen(<ConnectedSystems setup={{ ...SETUP, ...setup }} />, {
    'GET /api-connections': [SHOP],
    'GET /api-connections/s1/events': EVENTS,
    ...responses,
  })

test('a new key is masked and not cached, and stays until it was saved or a form is opened', async () => {
  const { posted, cache } = await open({
    'POST /api-connections': { connection: { ...SHOP, id: 's2' }, key: 'first-key' },
    'POST /api-connections/s1/rotate': { url: SHOP.url, key: 'second-key' },
  })
  const key = findLabeledField('Clave de firma')
  await findButton('Conectar sistema').click()
  await findLabeledField('Nombre de tu sistema').fill('Web')
  await chooseOption('Empresa que factura', 'Pruebas')
  await findButton('Guardar conexión').click()
  await clickInDialog('Guardar y autorizar')
  await expect.element(key).toHaveValue('first-key')
  await expect.element(key).toHaveAttribute('type', 'password')
  expect(posted()).toEqual([
    { name: 'Web', issuerId: 'test', voucherType: 11, active: true, autoEmit: false, confirmed: true },
  ])
  expect(JSON.stringify([cache.getQueriesData({}), cache.getMutationCache().getAll()])).not.toContain('first-key')
  await findButton('Ya la guardé').click()
  await expect.element(key).not.toBeInTheDocument()

  await findButton('Renovar acceso').click()
  await clickInDialog('Renovar clave')
  await expect.element(key).toHaveValue('second-key')
  await findButton('Configurar').click()
  await expect.element(findLabeledField('Nombre de tu sistema')).toHaveValue('Tienda')
  await expect.element(key).not.toBeInTheDocument()
})

test('opening another system while the form has unsaved changes needs confirmation', async () => {
  await open({ 'GET /api-connections': [SHOP, { ...SHOP, id: 's2', name: 'Feria' }] })
  const [configure, name] = [findButton('Configurar'), findLabeledField('Nombre de tu sistema')]
  await configure.nth(0).click()
  await name.fill('Tienda del Sur')
  await configure.nth(1).click()
  await clickInDialog('Cancelar')
  await expect.element(name).toHaveValue('Tienda del Sur')
  await findButton('Conectar sistema').click()
  await clickInDialog('Descartar cambios')
  await expect.element(name).toHaveValue('')
})

test('a system whose company is no longer available can only be saved after choosing another company', async () => {
  const { posted } = await open({ 'GET /api-connections': [{ ...SHOP, issuerId: 'gone' }] })
  await findButton('Configurar').click()
  const issuer = page.getByRole('combobox', { name: 'Empresa que factura' })
  await expect.element(issuer).toMatchTextContent('Elegí una empresa')
  await findButton('Guardar conexión').click()
  await expect.element(issuer).toBeInvalid()
  expect(posted()).toEqual([])
})

test('if renewing returns no key, the page warns that the old key may no longer work', async () => {
  await open({ 'POST /api-connections/s1/rotate': { url: SHOP.url } })
  await findButton('Renovar acceso').click()
  await clickInDialog('Renovar clave')
  await expectVisibleText(/Quizás la clave anterior de «Tienda» ya no funciona/)
  await expect.element(findButton('Renovar acceso')).toHaveFocus()
  expect(findLabeledField('Clave de firma').query()).toBeNull()
})

test('saving a new name does not reactivate a system that a colleague has just paused', async () => {
  let stored = SHOP
  const { posted } = await open({
    'GET /api-connections': () => [stored],
    'POST /api-connections': { connection: SHOP },
  })
  await findButton('Configurar').click()
  stored = { ...SHOP, active: false }
  await findLabeledField('Nombre de tu sistema').fill('Web')
  await findButton('Guardar conexión').click()
  await expectVisibleText(/^Este sistema queda pausado/)
  await clickInDialog('Guardar')
  await expect.poll(posted).toEqual([{ ...TERMS, name: 'Web', active: false, confirmed: true }])
})

test('without the permission to issue, an automatic system can be paused but not authorized again', async () => {
  const { posted } = await open({ 'POST /api-connections': errorResponse(500, 'Se cortó.') }, { canEmit: false })
  await findButton('Configurar').click()
  await expect.element(findButton('Guardar conexión')).toBeDisabled()
  await findLabeledField('Recibir documentos de este sistema').click()
  await findButton('Guardar conexión').click()
  await clickInDialog('Guardar')
  await expectVisibleText(/^Se cortó\./)
  await expect.element(findLabeledField('Recibir documentos de este sistema')).not.toBeChecked()
  expect(posted()).toEqual([{ ...TERMS, active: false, confirmed: true }])
})

test.each([true, false])('documents show their state, and a new check needs canSchedule (%s)', async (canSchedule) => {
  const { posted } = await open({ 'POST /api-connections/s1/retry': {} }, { canSchedule })
  await findButton(/^Tienda/).click()
  for (const row of [/^ARecibido/, /^BPara revisar.*Falta el CUIT/, /^CEn emisión/, /^DBorrador/]) {
    await expect.element(page.getByRole('listitem').filter({ hasText: row })).toBeVisible()
  }
  await expect.element(page.getByRole('link')).toHaveAttribute('href', '/facturacion?invoice=a%2F1')
  const again = findButton('Revisar otra vez')
  expect(again.elements()).toHaveLength(Number(canSchedule))
  if (!canSchedule) return
  await again.click()
  await expect.poll(posted).toEqual([{ reference: 'B' }])
})

test('authorizing a recipient names the chosen customer, and the next customer starts with an own address', async () => {
  const setup = { ...SETUP, customers: [{ id: 'c3', name: 'Cora', email: 'cora@lista.example' }] }
  const items = [
    { id: 'c1', name: 'Ana', email: 'ana@a.example' },
    { id: 'c2', name: 'Beto' },
    { id: 'c3', name: 'Cora' },
  ]
  const { posted } = await renderInvoicingScreen(<CustomerRecipients setup={setup} />, {
    'GET /customers': { items },
    'GET /customers/c1/recipient': () => Response.json(null),
    'GET /customers/c2/recipient': { to: 'pagos@b.example', cc: ['x@b.example', 'y@b.example'] },
    'GET /customers/c3/recipient': errorResponse(500, 'No se pudo leer.'),
    'PUT /customers/c1/recipient': errorResponse(400),
  })
  const address = findLabeledField('Correo para los comprobantes')
  await chooseOption('Elegir cliente', 'Ana')
  await expect.element(address).toHaveValue('ana@a.example')
  await address.fill('otra@a.example')
  await findButton('Autorizar destinatario').click()
  await expectVisibleText('Enviaremos los próximos comprobantes de Ana a otra@a.example.')
  await clickInDialog('Autorizar correo')
  await expect.element(page.getByRole('alert')).toBeVisible()
  await expect.element(address).toHaveValue('otra@a.example')
  expect(posted()).toEqual([{ to: 'otra@a.example', confirmed: true }])

  await chooseOption('Elegir cliente', 'Beto')
  await clickInDialog('Descartar cambios')
  await expectVisibleText('Correo autorizado: pagos@b.example · Copias: x@b.example, y@b.example')
  await expect.element(address).toHaveValue('pagos@b.example')

  await chooseOption('Elegir cliente', 'Cora')
  await expectVisibleText(/No se pudo leer\./)
  await expect.element(address).toHaveValue('cora@lista.example')
  await expect.element(findButton('Autorizar destinatario')).toBeDisabled()
})
