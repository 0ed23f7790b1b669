import { expect, test } from 'vitest'
import { arcaVoucherKey } from '#core/api/invoicing/billingList.ts'
import type { CustomerSheet } from '#core/api/invoicing/customerRecords.ts'
import type { Invoice, InvoiceMailState } from '#core/api/invoicing/invoiceRecords.ts'
import type { ArcaVoucherPage, BillingPage, InvoicingOverview } from '#core/api/invoicing/listRecords.ts'
import type { HistoryPage } from '#core/chat/historyRecords.ts'
import { formatCents } from '#locale/formatNumbers.ts'
import { signIn } from '#tests/support/demoClient.ts'
import { isIssuedInProduction } from '#workspaces/invoicing/invoice/states.ts'
import { createDemoApp } from '../../app.ts'
import { mailboxOf } from '../../mailbox.ts'

async function openOffice(user = 'admin') {
  const { app, demo } = await createDemoApp({ pace: 0, today: '2026-06-15' })
  const { call, read } = await signIn(app, user, '/invoicing')
  const fetchVouchers = (query: string) => read<BillingPage>('GET', `/billing-vouchers?${query}`)
  const { rows, items } = await fetchVouchers('limit=5000')
  const issued = (fits: (invoice: Invoice, recipient?: string | null) => unknown) =>
    rows.flatMap((row) =>
      row.source === 'brivok' && isIssuedInProduction(row.invoice) && fits(row.invoice, row.automation?.mailRecipient)
        ? row.invoice
        : [],
    )
  return { app, demo, call, read, fetchVouchers, rows, items, issued }
}

test('the overview matches the list, and vouchers that only ARCA knows count in no balance', async () => {
  const { read, fetchVouchers, rows, issued } = await openOffice()
  const { balances, states } = await read<InvoicingOverview>('GET', '/overview')
  expect(states).toHaveLength(7)
  for (const { state, count } of states) expect((await fetchVouchers(`state=${state}`)).total).toBe(count)

  expect(rows.some(({ source }) => source === 'arca')).toBe(true)
  expect(balances.map(({ currency }) => currency)).toEqual(['ARS', 'USD'])
  for (const { currency, billedCents, collectedCents, pendingCents } of balances) {
    const signed = issued((one) => one.currency === currency).map(
      ({ type, totals }) => Number(totals?.totalCents) * ([3, 8].includes(type) ? -1 : 1),
    )
    expect(billedCents).toBe(signed.reduce((sum, cents) => sum + cents))
    expect(pendingCents).toBe(billedCents - collectedCents)
  }
})

test('the assistant answers with the same open amounts as the overview', async () => {
  const { app, read } = await openOffice()
  const chat = await signIn(app, 'admin', '/conversations')
  const { id } = await chat.read<{ id: string }>('POST', '')
  await (await chat.call('POST', `/${id}/chat`, { text: '¿Qué facturas siguen abiertas?' })).text()
  const { messages } = await chat.read<HistoryPage>('GET', `/${id}`)
  const answer = messages.findLast((row) => row.role === 'assistant')?.content
  for (const { currency, pendingCents } of (await read<InvoicingOverview>('GET', '/overview')).balances) {
    expect(answer).toContain(`**${formatCents(pendingCents, currency)}**`)
  }
})

test('a voucher is found by its number, and by a CUIT with or without dashes', async () => {
  const { fetchVouchers, issued } = await openOffice()
  const { id, number, customer } = issued(({ type }) => type === 1)[700] as Invoice
  const cuit = String(customer?.documentNumber)
  for (const q of [String(number).padStart(8, '0'), cuit, cuit.replaceAll('-', '')]) {
    const { items, total } = await fetchVouchers(`limit=500&q=${q}`)
    expect(items.map((item) => item.id)).toContain(id)
    expect(total).toBeLessThan(500)
  }
})

test('after a customer gets a new CUIT, authorized invoices keep the old one, and both find them', async () => {
  const { app, read, call, fetchVouchers, issued } = await openOffice()
  const { read: readBooks } = await signIn(app, 'admin')
  const { id, documentNumber: old } = issued((one) => one.customer?.documentType === 80)[0]?.customer ?? {}
  const fetchAllLists = async () => [
    await read('GET', '/arca/vouchers?limit=5000'),
    await readBooks('GET', '/ledger/iva-digital?tipo=ventas'),
    (await fetchVouchers(`customer=${id}&buscar=${old}`)).total,
  ]
  const before = await fetchAllLists()
  const { customer, ...sheet } = await read<CustomerSheet>('GET', `/customers/${id}`)
  await call('PUT', `/customers/${id}`, { ...sheet, customer: { ...customer, documentNumber: '30-71234567-1' } })
  expect(await fetchAllLists()).toEqual(before)
  expect((await fetchVouchers(`customer=${id}&buscar=30712345671`)).total).toBe(before[2])
})

test.each(['emitidos', 'recibidos'])('ARCA lists each of the %s once, newest first', async (sentido) => {
  const { read } = await openOffice()
  const { filas, total } = await read<ArcaVoucherPage>('GET', `/arca/vouchers?sentido=${sentido}&limit=5000`)
  const days = filas.map(({ fecha }) => fecha)
  expect(new Set(filas.map(arcaVoucherKey)).size).toBe(total)
  expect(days).toEqual(days.toSorted().reverse())
})

test('a batch of mail is sent as a whole or not at all', async () => {
  const { demo, call, read, items, issued } = await openOffice()
  const send = (...invoices: Array<Invoice | undefined>) =>
    call('POST', '/mail/batch', { ids: invoices.map((invoice) => invoice?.id), confirmed: true })
  const [ready] = issued((_, recipient) => recipient)
  const mail = () => read<InvoiceMailState>('GET', `/invoices/${ready?.id}/mail`)
  const before = await mail()

  expect((await send(ready, issued((_, recipient) => !recipient)[0])).status).toBe(409)
  expect(
    (
      await send(
        ready,
        items.find(({ issuerId }) => issuerId === 'pruebas'),
      )
    ).status,
  ).toBe(409)
  expect(await mail()).toEqual(before)

  await send(ready)
  await expect.poll(async () => (await mail()).items).toMatchObject([{ state: 'sent' }, ...before.items])
  expect(mailboxOf(demo, demo)[0]?.to).toContain(before.recipient?.to)
})

test('credit notes are drafted for invoices, not for notes', async () => {
  const { read, issued } = await openOffice()
  const [invoice, note] = [issued(({ type }) => type === 1)[0], issued(({ type }) => type === 3)[0]]
  const credit = (percentBp: number) =>
    read<{ created: Invoice[] }>('POST', '/credit-notes/batch', {
      invoiceIds: [invoice?.id, note?.id],
      reason: 'Bonificación',
      percentBp,
    })
  expect(await credit(10_000)).toMatchObject({
    created: [{ state: 'draft', type: 3, associatedId: invoice?.id, notes: 'Bonificación', totals: invoice?.totals }],
    failed: [{ invoiceId: note?.id }],
  })
  expect((await credit(5000)).created[0]?.totals?.netCents).toBe(Number(invoice?.totals?.netCents) / 2)
})

test('flags and error responses follow the permissions', async () => {
  const { call, read, items } = await openOffice('impuestos')
  expect(await read('GET', '/setup')).toMatchObject({ canEdit: false, canSend: false, canExport: false })
  const refused = await Promise.all([
    call('GET', `/invoices/${items[0]?.id}/pdf`),
    call('POST', '/mail/batch', {}),
    call('POST', '/credit-notes/batch', {}),
  ])
  expect(refused.map(({ status }) => status)).toEqual([403, 403, 403])
})
