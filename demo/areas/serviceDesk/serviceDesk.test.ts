/*
 * Checks the seeded tickets and the rejected requests through a signed-in client. Each test and
 * each case starts its own demo with a fixed date, so no change carries over to the next.
 */
import { expect, test } from 'vitest'
import { signIn } from '#tests/support/demoClient.ts'
import { TICKET_STATE_LABELS } from '#workspaces/service-desk/labels.ts'
import { isOverdueTicket, type ServiceTicket } from '#workspaces/service-desk/records.ts'
import { createDemoApp } from '../../app.ts'

const startDemo = async (user = 'admin') =>
  signIn((await createDemoApp({ pace: 0, today: '2026-06-18' })).app, user, '/servicios-crm')

// The overdue ticket is the `critica` one, opened 30 hours ago with a limit of 4.
test('there are tickets in every state, and the overdue one comes first', async () => {
  const { tickets } = await (await startDemo()).read<{ tickets: ServiceTicket[] }>('GET', '/tickets')
  expect(new Set(tickets.map(({ estado }) => estado))).toEqual(new Set(Object.keys(TICKET_STATE_LABELS)))
  expect(tickets.filter(isOverdueTicket)).toEqual([tickets[0]])
})

/**
 * The cases change one field of this plan, so only that field can cause the error.
 */
const PLAN = { codigo: 'X', nombre: 'X', moneda: 'ARS', precioMensualCentavos: 100, descuentoPromoBp: 0, mesesPromo: 0 }

// `tic-1` is already closed, hence 409. `tic-4` is still in progress, so its 403 comes from the
// user's permission.
test.for([
  ['admin', '/planes', { ...PLAN, descuentoPromoBp: 10_001 }, 400],
  ['admin', '/planes', { ...PLAN, codigo: 'higiene' }, 409],
  ['admin', '/tickets/tic-1/estado', { estado: 'resuelto' }, 409],
  ['ventas', '/tickets/tic-4/estado', { estado: 'resuelto' }, 403],
] as const)('%s gets an error response from %s with %j', async ([user, path, body, status]) => {
  expect((await (await startDemo(user)).call('POST', path, body)).status).toBe(status)
})
