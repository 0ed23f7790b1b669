import { expect, test } from 'vitest'
import type { ContractSummary, InvoiceSchedule, RecurringContract } from '#core/api/invoicing/recurringRecords.ts'
import { signIn } from '#tests/support/demoClient.ts'
import { createDemoApp } from '../../../app.ts'

const YES = { confirmed: true }

async function openOffice() {
  const { app, demo } = await createDemoApp({ pace: 0, today: '2026-06-15' })
  const admin = await signIn(app, 'admin', '/invoicing')
  const contract = await admin.read<RecurringContract>('GET', '/contracts/contrato-1')
  const { id, version } = contract.template
  return { app, demo, ...admin, contract, form: { ...contract, ...YES, invoiceId: id, invoiceVersion: version } }
}

test('a contract keeps its changes, is created once for a request key, and rejects an outdated version', async () => {
  const { call, read, contract, form } = await openOffice()
  expect(contract.documents[0]).toMatchObject({ date: '2026-06-01', totalCents: contract.totalCents })
  await call('POST', '/contracts/contrato-1/pause', { ...YES, revision: contract.revision })
  expect((await call('POST', '/contracts', form)).status).toBe(409)
  await call('POST', '/contracts', { ...form, name: 'Otro nombre', revision: 2 })
  expect(await read('GET', '/contracts/contrato-1')).toMatchObject({ name: 'Otro nombre', state: 'paused' })

  for (const _ of ['sent', 'retried'])
    await call('POST', '/contracts', { ...form, id: null, name: 'Único', requestKey: 'k' })
  const { items } = await read<{ items: ContractSummary[] }>(
    'GET',
    `/contracts?q=unico&customer=${contract.customerId}`,
  )
  expect(items).toMatchObject([{ state: 'active' }])
})

test('changing or starting automatic invoicing needs the permission to issue invoices, stopping it does not', async () => {
  const { app, demo, read, form } = await openOffice()
  demo.users
    .find(({ username }) => username === 'ventas@demo.test')
    ?.access?.permisos?.push('editar_datos', 'automatizar')
  const { call } = await signIn(app, 'ventas', '/invoicing')
  const requests: Array<Parameters<typeof call>> = [
    ['POST', '/contracts', form],
    ['POST', '/contracts/contrato-1/pause', { ...YES, revision: 1 }],
    ['POST', '/contracts/contrato-1/resume', { ...YES, revision: 2 }],
    ['PATCH', '/schedules/programada-1', { active: false }],
    ['PATCH', '/schedules/programada-1', { active: true }],
  ]
  const statuses = []
  for (const request of requests) statuses.push((await call(...request)).status)
  expect(statuses).toEqual([403, 200, 403, 200, 403])
  expect((await read<InvoiceSchedule[]>('GET', '/schedules'))[0]).toMatchObject({ active: false })
})
