/*
 * Tests the CRM routes through a signed-in client of the demo app. Each test starts its own app
 * with one extra deal, changes data through the write routes and checks the result in the
 * workspace. The deals belong to Ana, who isn't one of the sample sellers, so filtering by her
 * leaves only the deals of the test.
 */
import { expect, test } from 'vitest'
import type { CrmWorkspaceData } from '#core/api/crm.ts'
import { signIn } from '#tests/support/demoClient.ts'
import { createDemoApp } from '../../app.ts'

const DEAL = {
  title: 'Zeppelín',
  customerId: 'cli-1',
  stage: 'proposal',
  amountCents: 100_000,
  currency: 'ARS',
  owner: 'Ana',
}

async function startDemo() {
  // The day is fixed so that a task due on 2026-06-18 counts as due today.
  const { app } = await createDemoApp({ pace: 0, today: '2026-06-18' })
  const { call, read } = await signIn(app, 'admin', '/crm')
  const { id } = await read<{ id: string }>('POST', '/deals', DEAL)
  return { app, call, id, pipeline: (query: string) => read<CrmWorkspaceData>('GET', `/workspace?${query}`) }
}

test('moving a deal sets the probability of its stage, and every total follows', async () => {
  const { call, id, pipeline } = await startDemo()
  await call('POST', '/deals', { ...DEAL, stage: 'lost' })
  await call('POST', '/deals', { ...DEAL, currency: 'USD' })
  await call('PATCH', `/deals/${id}`, { stage: 'negotiation' })
  const moved = await pipeline('owner=Ana')
  // The default currency is ARS, so the USD deal is left out. The open deal of 100,000 at 80%
  // gives 80,000, and the lost deal is the only closed one, so the win rate is 0.
  expect(moved.kpis).toMatchObject({ openCents: 100_000, weightedCents: 80_000, winRatePct: 0, overdueTasks: 0 })
  expect(moved.stages.map(({ totalCents }) => totalCents)).toEqual([0, 0, 0, 100_000, 0, 100_000])

  await call('PATCH', `/deals/${id}`, { stage: 'won' })
  // The search has no accent but has to find "Zeppelín". One won and one lost deal give 50%, and
  // without open deals there is no average.
  const { kpis, byOwner } = await pipeline('q=zeppelin')
  expect(kpis).toMatchObject({ openCount: 0, avgTicketCents: null, winRatePct: 50 })
  expect(byOwner).toEqual([{ owner: 'Ana', openCount: 0, openCents: 0, weightedCents: 0, wonCents: 100_000 }])
})

test('an activity has the customer of its deal, and is kept after the deal is deleted', async () => {
  const { call, id, pipeline } = await startDemo()
  // No customer is sent. The activity has to get it from the deal.
  await call('POST', '/activities', { kind: 'call', title: 'Llamar', dealId: id, dueDate: '2026-06-18' })
  const [deal] = (await pipeline('owner=Ana')).deals
  expect(deal).toMatchObject({ customerId: 'cli-1', pendingTasks: 1 })
  await call('DELETE', `/deals/${id}`)
  expect(await pipeline('q=zeppelin')).toMatchObject({
    deals: [],
    activities: [{ dealTitle: DEAL.title, customerName: deal?.customerName }],
    kpis: { todayTasks: 1 },
  })
})

test('an invalid request and a user without edit permission change nothing', async () => {
  const { app, call, id, pipeline } = await startDemo()
  const before = await pipeline('')
  const reader = await signIn(app, 'ventas', '/crm')
  // The stage is valid and the amount is not. The stage must not be saved on its own.
  expect((await call('PATCH', `/deals/${id}`, { stage: 'won', amountCents: -1 })).status).toBe(400)
  expect((await reader.call('PATCH', `/deals/${id}`, { stage: 'won' })).status).toBe(403)
  // Comparing the whole workspace shows that neither request left a trace. Only `canEdit` differs
  // between the two users.
  expect(await reader.read('GET', '/workspace')).toEqual({ ...before, canEdit: false })
})
