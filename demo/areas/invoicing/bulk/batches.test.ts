import { expect, test } from 'vitest'
import type { BillingCycle, CycleClosure, CycleTrial, ImportBatch } from '#core/api/invoicing/batchRecords.ts'
import type { Invoice } from '#core/api/invoicing/invoiceRecords.ts'
import type { InvoicingOverview } from '#core/api/invoicing/listRecords.ts'
import { signIn } from '#tests/support/demoClient.ts'
import { createDemoApp } from '../../../app.ts'

const TODAY = '2026-06-15'
const YES = { confirmed: true }

async function loadListing() {
  const { app } = await createDemoApp({ pace: 0, today: TODAY })
  const { call, read } = await signIn(app, 'admin', '/invoicing')
  async function waitForFields<Record>(at: string, fields: object) {
    await expect.poll(() => read('GET', at)).toMatchObject(fields)
    return read<Record>('GET', at)
  }
  const preview = await read<ImportBatch>('GET', '/imports/lote-2')
  await call('POST', '/imports/lote-2/approve', { ...YES, version: preview.version })
  const loaded = await waitForFields<ImportBatch>('/imports/lote-2', { state: 'done' })
  return { app, call, read, waitForFields, preview, loaded }
}

test('loading a listing creates its customers and drafts, and never does so twice', async () => {
  const { call, read, preview, loaded } = await loadListing()
  expect(loaded).toMatchObject({ ready: 0, prepared: preview.ready, issues: 3, duplicates: 2, totals: preview.totals })
  const row = loaded.rows[preview.rows.findIndex(({ newCustomer }) => newCustomer)]
  expect(await read('GET', `/invoices/${row?.invoiceId}`)).toMatchObject({
    state: 'draft',
    customer: { id: expect.stringMatching(/^cli-/), name: row?.customer },
    totals: { totalCents: row?.totalCents },
  })
  expect((await call('POST', '/imports/lote-2/refresh', { version: preview.version })).status).toBe(409)
  await call('POST', '/imports/lote-2/refresh', { version: loaded.version })
  expect(await read('GET', '/imports/lote-2')).toMatchObject({ ready: 0, duplicates: preview.ready + 2 })
})

test('a second person authorizes a cycle; it issues what was reviewed, and its record shows what the books gained', async () => {
  const { app, call, read, waitForFields } = await loadListing()
  const billed = async () => (await read<InvoicingOverview>('GET', '/overview')).balances[0]?.billedCents ?? 0
  const before = await billed()
  await call('POST', '/cycles', {
    name: 'Junio',
    issuerId: 'insumos',
    from: TODAY,
    to: TODAY,
    requireDualControl: true,
  })
  const at = '/cycles/ciclo-1'
  const { version, counts, examples } = await waitForFields<BillingCycle>(at, { state: 'ready' })
  const changed = await read<Invoice>('GET', `/invoices/${examples.find(({ state }) => state === 'draft')?.id}`)
  await call('PUT', `/invoices/${changed.id}`, { ...changed, customerId: changed.customer?.id })

  const statuses = []
  for (const name of ['admin', 'ventas', 'contador']) {
    const user = await signIn(app, name)
    if (name === 'contador') await user.call('POST', '/estudio/cambiar', { org_id: 'cruz-del-sur' })
    statuses.push((await user.call('POST', `/invoicing${at}/approve`, { ...YES, version })).status)
  }
  expect(statuses).toEqual([403, 403, 200])

  await waitForFields(at, { state: 'released', counts: { pending: 0 } })
  const closure = await read<CycleClosure>('GET', `${at}/closure`)
  expect(closure.counts).toMatchObject({ issued: counts.ready - 2, rejected: 1, unqueued: counts.exceptions + 1 })
  expect(closure.byCurrency).toMatchObject([{ issuedCents: (await billed()) - before }])
  expect(await read('GET', `/invoices/${changed.id}`)).toMatchObject({ state: 'draft' })

  // Bill the same amount to the same customer again: the check of the next cycle must report it.
  const { examples: issued } = await read<BillingCycle>('GET', at)
  const twin = await read<Invoice>('GET', `/invoices/${issued.find(({ state }) => state === 'issued')?.id}`)
  await call('POST', '/invoices', { ...twin, id: undefined, customerId: twin.customer?.id })
  await call('POST', '/cycles', { name: 'Otra vez', issuerId: 'insumos', from: TODAY, to: TODAY })
  const { anomalies } = await read<CycleTrial>('GET', '/cycles/ciclo-2/trial')
  expect(anomalies).toContainEqual(expect.objectContaining({ code: 'billed', count: 1 }))
})

test('a cycle sets drafts with a new bank account aside until one of them was issued on its own', async () => {
  const { call, read, waitForFields, loaded } = await loadListing()
  const notes = 'Pagar al alias COBROS.SUR'
  const taxes = [{ id: 99, description: notes, baseCents: 0, amountCents: 0, rateBp: 0 }]
  const drafts = []
  for (const [index, texts] of [{ notes }, { taxes }].entries()) {
    const draft = await read<Invoice>('GET', `/invoices/${loaded.rows[index]?.invoiceId}`)
    drafts.push(
      await read<Invoice>('PUT', `/invoices/${draft.id}`, { ...draft, customerId: draft.customer?.id, ...texts }),
    )
  }
  await call('POST', '/cycles', { name: 'Junio', issuerId: 'insumos', from: TODAY, to: TODAY })
  const at = '/cycles/ciclo-1'
  const issues = expect.arrayContaining([{ message: expect.stringContaining('cuenta nueva'), count: 2 }])
  const { version, counts } = await waitForFields<BillingCycle>(at, { state: 'ready', issues })

  const [first] = drafts
  await call('POST', `/invoices/${first?.id}/emit`, { ...YES, version: first?.version })
  await waitForFields(`/invoices/${first?.id}`, { state: 'issued' })
  await call('POST', `${at}/refresh`, { version })
  await waitForFields(at, { state: 'ready', counts: { exceptions: counts.exceptions - 2 } })
})
