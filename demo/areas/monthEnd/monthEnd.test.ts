/*
 * Tests the month-end decisions through the routes of a demo app whose date is fixed. Each test
 * starts its own app, signs in, and reads the list again after each step, because the exceptions
 * are computed anew for every request. Two tests also change the demo behind the routes, by paying
 * an invoice or by moving the date.
 */
import { expect, test } from 'vitest'
import type { ClosingDecisionList } from '#core/api/closeRecords.ts'
import { addDays } from '#locale/calendar.ts'
import { signIn } from '#tests/support/demoClient.ts'
import type { Organization } from '../../accounts.ts'
import { createDemoApp } from '../../app.ts'
import { companyOf } from '../../company/company.ts'
import { registerPayment } from '../../company/trade/actions/payments.ts'
import { openCents } from '../../company/trade/calculations.ts'

const TODAY = '2026-06-18'

async function startDemo(name = 'admin') {
  const { app, demo } = await createDemoApp({ pace: 0, today: TODAY })
  const { call, read } = await signIn(app, name, '/autopilot')
  const fetchDecisions = () => read<ClosingDecisionList>('GET', '/decisions')
  // Gives undefined if the check has no findings, so a test notices when an exception has gone.
  const findDecision = async (id: string) => (await fetchDecisions()).decisiones.find((decision) => decision.id === id)
  const decide = async (id: string, body: object) => (await call('POST', `/decisions/${id}/action`, body)).status
  return { demo, fetchDecisions, findDecision, decide }
}

test('the overdue invoices match the open amounts, and return after they were resolved if they change', async () => {
  const { demo, findDecision, decide } = await startDemo()
  const company = companyOf(demo.organizations[0] as Organization, demo)
  // Works out the expected amount from the open balance of each invoice, independently of the map
  // that the check uses.
  const overdue = company.trade.invoices.filter(
    (invoice) => invoice.currency === 'ARS' && invoice.due < TODAY && openCents(invoice),
  )
  const owed = overdue.reduce((sum, one) => sum + openCents(one), 0)
  await decide('vencidas', { accion: 'resolver' })
  expect(await findDecision('vencidas')).toMatchObject({ estado: 'resuelta', importeCentavos: owed })

  // A payment of 100 cents changes the amount in the exception's key, so the stored decision no
  // longer applies.
  for (const invoice of overdue.slice(0, 1)) registerPayment(company, invoice, { cents: 100 })
  expect(await findDecision('vencidas')).toMatchObject({ estado: 'pendiente', importeCentavos: owed - 100 })
})

test('a postponed exception still counts against the close, and returns on its day', async () => {
  const { demo, fetchDecisions, findDecision, decide } = await startDemo()
  const before = (await fetchDecisions()).resumen
  // The shortest delay is one day, so zero is rejected and the exception stays as it was.
  expect(await decide('movimientos', { accion: 'posponer', dias: 0 })).toBe(400)
  await decide('movimientos', { accion: 'posponer', dias: 3 })
  expect((await fetchDecisions()).resumen).toEqual(before)

  // Three days from 2026-06-18 end on the 21st. On the 20th the exception is still postponed, and
  // on the 21st it is pending again.
  demo.today = () => addDays(TODAY, 2)
  expect((await findDecision('movimientos'))?.estado).toBe('pospuesta')
  demo.today = () => addDays(TODAY, 3)
  expect((await findDecision('movimientos'))?.estado).toBe('pendiente')
})

test('a member sees only the areas of their access, and cannot decide without the permission to edit', async () => {
  const { fetchDecisions, decide } = await startDemo('ventas')
  // An area can have several exceptions, so the set compares just which areas appear.
  expect(new Set((await fetchDecisions()).decisiones.map(({ area }) => area))).toEqual(
    new Set(['facturas', 'pagos', 'stock']),
  )
  // This user sees the area of the invoices, but seeing it is not enough to decide.
  expect(await decide('vencidas', { accion: 'resolver' })).toBe(403)
})
