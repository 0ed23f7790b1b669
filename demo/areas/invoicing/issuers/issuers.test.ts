import { expect, test } from 'vitest'
import type { Invoice } from '#core/api/invoicing/invoiceRecords.ts'
import type { DiscoveredCompany } from '#core/api/invoicing/issuerRecords.ts'
import type { InvoicingProduct, Issuer } from '#core/api/invoicing/setupRecords.ts'
import { signIn } from '#tests/support/demoClient.ts'
import { createDemoApp } from '../../../app.ts'

const COMPANY = { name: 'Sur', cuit: '30715000012', mode: 'production', taxCondition: 'registered', confirmed: true }
const ITEM = { description: 'Resma', quantity: '1', unitPriceCents: 100, taxType: 'taxed', vatBp: 2100 }

async function openOffice() {
  const { app } = await createDemoApp({ pace: 0, today: '2026-06-15' })
  const { call, read } = await signIn(app, 'admin', '/invoicing')
  const status = async (...request: Parameters<typeof call>) => (await call(...request)).status
  async function issueInvoice(issuerId: string) {
    const draft = { issuerId, type: 6, date: '2026-06-15', customer: { documentType: 99 }, items: [ITEM] }
    const { id, version } = await read<Invoice>('POST', '/invoices', draft)
    return read<Invoice & { error?: string }>('POST', `/invoices/${id}/emit`, { version, confirmed: true })
  }
  return { app, call, read, status, issueInvoice }
}

test('a company that delegates can invoice only with a listed point of sale, once it is checked and enabled', async () => {
  const { read, status, issueInvoice } = await openOffice()
  const { empresas } = await read<{ empresas: DiscoveredCompany[] }>('POST', '/company/discover', COMPANY)
  expect(empresas.map(({ preview }) => preview?.pointsOfSale?.length)).toEqual([1, 2, 0, undefined])
  const form = { ...COMPANY, connectionType: 'delegation', pointOfSale: 5 }
  const { issuer } = await read<{ issuer: Issuer }>('POST', '/company/register', form)
  expect(await status('POST', '/company/register', form)).toBe(409)
  const check = () => read('POST', `/issuers/${issuer.id}/check`, {})
  const save = (fields: object) => read('POST', '/issuers', { ...issuer, pointOfSale: 12, ...fields })

  expect(await check()).toMatchObject({ ready: false, pointsOfSale: [4, 12] })
  await save({ connected: true })
  expect((await issueInvoice(issuer.id)).error).toMatch('comprobá la conexión')
  await check()
  expect((await issueInvoice(issuer.id)).error).toMatch('Habilitar emisión')
  await save({ enabled: true })
  expect(await issueInvoice(issuer.id)).toMatchObject({ state: 'queued', pointOfSale: 12 })
  expect(await save({ enabled: true, mode: 'homologation' })).toMatchObject({ connected: false })
})

test('another CUIT is a company with its own books, and its later name and address do not change what it has issued', async () => {
  const { app, read, issueInvoice } = await openOffice()
  const admin = await signIn(app, 'admin')
  const firstBook = () => admin.read('GET', '/ledger/iva-digital?tipo=ventas')
  const before = await firstBook()
  const form = { ...COMPANY, cuit: '30715000020', pointOfSale: 4, connectionType: 'delegation', address: 'Mitre 1' }
  const { issuer } = await read<{ issuer: Issuer }>('POST', '/company/register', form)
  await read('POST', `/issuers/${issuer.id}/check`, {})
  await read('POST', '/issuers', { ...issuer, connected: true, enabled: true })

  const { id } = await issueInvoice(issuer.id)
  const invoice = () => read<Invoice>('GET', `/invoices/${id}`)
  await expect.poll(async () => (await invoice()).state).toBe('issued')
  expect(await firstBook()).toEqual(before)
  expect(await admin.read('GET', '/auth/me')).toMatchObject({ empresas: [{}, {}, { nombre: 'Sur' }] })

  await read('POST', '/issuers', { ...issuer, connected: true, enabled: true, address: 'Alem 2', name: 'Norte' })
  expect((await invoice()).issuerSnapshot).toMatchObject({ address: 'Mitre 1', name: 'Sur' })
  expect(await admin.read('GET', '/auth/me')).toMatchObject({ empresas: [{}, {}, { nombre: 'Norte' }] })
})

test('the first issuer of a new organization is the company in its books', async () => {
  const { app } = await openOffice()
  const { read } = await signIn(app, 'contador')
  await read('POST', '/invoicing/company/register', { ...COMPANY, pointOfSale: 4, connectionType: 'delegation' })
  expect(await read('GET', '/ledger/companies')).toMatchObject({ sociedades: [{ nombre: 'Sur' }] })
})

test("each half of a month has one CAEA, and only a global administrator can load the service's certificate", async () => {
  const { app, read, status } = await openOffice()
  const ask = (period: string, order: number) => status('POST', '/issuers/insumos/caea', { period, order })
  expect([await ask('202606', 2), await ask('202606', 2), await ask('202607', 1), await ask('202613', 1)]).toEqual([
    200, 200, 409, 400,
  ])
  expect(await read('GET', '/issuers/insumos/caea')).toMatchObject([{ fortOrder: 2, infoDue: '08/07/2026' }])
  const accountant = await signIn(app, 'contador', '/invoicing')
  expect((await accountant.call('PUT', '/arca/platform', {})).status).toBe(403)
})

test('a product keeps how it is taxed, and its code is unique', async () => {
  const { read, status } = await openOffice()
  const made = await read<InvoicingProduct>('POST', '/products', { name: 'Curso', sku: 'CU', taxType: 'taxed' })
  expect(made).toMatchObject({ active: true, vatBp: null, unitPriceCents: null })
  expect(await read('POST', '/products', { ...made, taxType: 'exempt' })).toEqual({
    ...made,
    taxType: 'exempt',
    vatBp: 0,
  })
  expect(await status('POST', '/products', { name: 'Otro', sku: 'cu' })).toBe(409)
})

test('an approved format applies to the next invoices, not to earlier ones', async () => {
  const { call, status, issueInvoice } = await openOffice()
  const wearsIt = async ({ id }: Invoice) =>
    (await (await call('GET', `/invoices/${id}/pdf`)).text()).includes(
      Buffer.from('pedido por WhatsApp').toString('hex'),
    )
  const approve = (revision: number) => status('POST', '/designs/dis-4/approve', { revision, confirmed: true })
  const earlier = await issueInvoice('insumos')
  expect([await approve(0), await approve(1)]).toEqual([409, 200])
  expect([await wearsIt(earlier), await wearsIt(await issueInvoice('insumos'))]).toEqual([false, true])
})
