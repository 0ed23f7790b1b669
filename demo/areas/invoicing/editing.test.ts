import { expect, test } from 'vitest'
import type { HistoryEntry, Invoice, InvoiceMailState } from '#core/api/invoicing/invoiceRecords.ts'
import type { InvoicingSetup } from '#core/api/invoicing/setupRecords.ts'
import { signIn } from '#tests/support/demoClient.ts'
import type { VatBook } from '#workspaces/books/vat/vatBookApi.ts'
import { createDemoApp } from '../../app.ts'
import { mailboxOf } from '../../mailbox.ts'

const YES = { confirmed: true }
const DRAFT = {
  issuerId: 'insumos',
  type: 6,
  date: '2026-06-15',
  customer: { documentType: 99 },
  items: [{ description: 'Resma', quantity: '2', unitPriceCents: 10_000, taxType: 'taxed', vatBp: 2100 }],
}

async function openOffice() {
  const { app, demo } = await createDemoApp({ pace: 0, today: '2026-06-15' })
  const { call, read, headers } = await signIn(app, 'admin', '/invoicing')
  const waitForState = (at: string, state: string) => expect.poll(() => read('GET', at)).toMatchObject({ state })
  async function issueInvoice(fields = {}, outcome = 'issued') {
    const { id, version } = await read<Invoice>('POST', '/invoices', { ...DRAFT, ...fields })
    await call('POST', `/invoices/${id}/emit`, { ...YES, version })
    await waitForState(`/invoices/${id}`, outcome)
    return `/invoices/${id}`
  }
  return { app, demo, call, read, headers, issueInvoice, waitForState }
}

test('saving twice with one request key gives the same invoice, and an old version is rejected', async () => {
  const { call, read } = await openOffice()
  const first = await read<Invoice>('POST', '/invoices', { ...DRAFT, requestKey: 'k' })
  const again = await read('POST', '/invoices', { ...DRAFT, requestKey: 'k', notes: 'OC 12' })
  expect(again).toEqual(first)
  expect(await read('PUT', `/invoices/${first.id}`, first)).toMatchObject({ totals: { totalCents: 24_200 } })
  expect((await call('PUT', `/invoices/${first.id}`, first)).status).toBe(409)
  expect((await call('POST', `/invoices/${first.id}/emit`, { ...YES, version: first.version })).status).toBe(409)
})

test('ARCA rejects one customer, and leaves another one in review until it is asked again', async () => {
  const { call, read, issueInvoice, waitForState } = await openOffice()
  const [doubtful, refused] = (await read<InvoicingSetup>('GET', '/setup')).customers.slice(-2)
  await issueInvoice({ customerId: refused?.id }, 'rejected')
  const at = await issueInvoice({ customerId: doubtful?.id }, 'review')
  await call('POST', `${at}/review`, {})
  await waitForState(at, 'issued')
})

test('an exempt line counts in the total of the VAT book, but not as a taxed amount', async () => {
  const { app, issueInvoice } = await openOffice()
  const book = { ...DRAFT.items[0], description: 'Libro', taxType: 'exempt', vatBp: 0 }
  await issueInvoice({ items: [...DRAFT.items, book] })
  const { read } = await signIn(app, 'admin')
  const { comprobantes } = await read<VatBook>(
    'GET',
    '/ledger/iva-digital?tipo=ventas&desde=2026-06-15&hasta=2026-06-15',
  )
  const amounts = { netoGravadoCentavos: 20_000, ivaCentavos: 4200, totalCentavos: 44_200 }
  expect(comprobantes).toContainEqual(expect.objectContaining(amounts))
})

test("a test invoice is paid and credited like a real one, and changes none of the company's totals", async () => {
  const { call, read, issueInvoice } = await openOffice()
  const at = await issueInvoice({ issuerId: 'pruebas', type: 11 })
  const balances = async () => (await read<{ balances: unknown }>('GET', '/overview')).balances
  const before = await balances()
  const pay = async (amountCents: number) =>
    (
      await call('POST', `${at}/payments`, {
        amountCents,
        reference: 'Op. 1',
        method: 'Transferencia',
        date: DRAFT.date,
      })
    ).ok
  expect([await pay(20_000), await pay(20_000)]).toEqual([true, false])
  const note = await read<Invoice>('POST', `${at}/note`, { kind: 'credit' })
  await call('POST', `/invoices/${note.id}/emit`, { ...YES, version: note.version })
  await expect.poll(() => read('GET', at)).toMatchObject({ receivableCents: 0 })
  expect(await balances()).toEqual(before)
})

test.each([
  ['rebota@a.example', 'failed', 'failed'],
  ['revisar@a.example', 'review', 'sent'],
])('a mail to %s ends as %s, and as %s after trying again', async (to, first, second) => {
  const { call, read, issueInvoice } = await openOffice()
  const [at, other] = [await issueInvoice(), await issueInvoice()]
  const deliveries = async () => (await read<InvoiceMailState>('GET', `${at}/mail`)).items
  await call('PUT', `${at}/recipient`, { ...YES, to })
  // Final consumers do not share their address.
  expect(await read('GET', `${other}/mail`)).toMatchObject({ recipient: null })
  await call('POST', `${at}/mail`, YES)
  await expect.poll(deliveries).toMatchObject([{ state: first }])
  expect((await call('POST', `${at}/mail`, YES)).status).toBe(409)
  await call('POST', `${at}/mail/${(await deliveries())[0]?.id}/retry`, { ...YES, checkedSent: true })
  await expect.poll(deliveries).toMatchObject([{ state: second }])
})

test('automatic mail goes to a confirmed address, and reports if there is none', async () => {
  const { demo, call, read, issueInvoice } = await openOffice()
  await call('PUT', '/issuers/insumos/delivery', { ...YES, autoSend: true, designId: 'dis-2', note: 'Gracias' })
  const { id: customerId } = await read<{ id: string }>('POST', '/customers', {
    name: 'Nueva',
    documentNumber: '30-71234567-1',
  })
  const at = await issueInvoice({ customerId })
  expect((await read<HistoryEntry[]>('GET', `${at}/history`))[0]?.action).toBe('envio_factura_pendiente_configuracion')
  await call('PUT', `${at}/recipient`, { ...YES, to: 'a@a.example' })
  const next = await issueInvoice({ customerId })
  await expect
    .poll(() => mailboxOf(demo, demo)[0])
    .toMatchObject({ to: 'a@a.example', link: expect.stringContaining(`${next}/pdf?design=dis-2`) })
})

test('the mail page shows the accounts set here, and its own Gmail is used if invoicing has none', async () => {
  const { app, call, read, headers } = await openOffice()
  await call('DELETE', '/mail')
  await call('PUT', '/mail/transactional', {
    provider: 'resend',
    fromEmail: 'f@a.example',
    active: true,
    resend: { apiKey: 're_1' },
  })
  expect(await read('GET', '/mail')).toMatchObject({ account: { source: 'outgoing_mail' } })
  const status = await (await app.request('/api/outgoing-mail/status', { headers })).text()
  expect(JSON.parse(status)).toMatchObject({ invoicingGmail: null, transactional: { fromEmail: 'f@a.example' } })
  expect(status).not.toContain('re_1')
})
