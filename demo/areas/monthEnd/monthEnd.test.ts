import { expect, test } from 'vitest'
import type { ClosingDecisionList } from '#core/api/closeRecords.ts'
import { addDays } from '#locale/calendar.ts'
import { signIn } from '#tests/support/demoClient.ts'
import type { Organisation } from '../../accounts.ts'
import { createDemoApp } from '../../app.ts'
import { companyOf } from '../../company/company.ts'
import { registerPayment } from '../../company/trade/actions/payments.ts'
import { openCents } from '../../company/trade/calculations.ts'

const TODAY = '2026-06-18'

async function inbox(name = 'admin') {
  const { app, demo } = await createDemoApp({ pace: 0, today: TODAY })
  const { call, read } = await signIn(app, name, '/autopilot')
  const list = () => read<ClosingDecisionList>('GET', '/decisions')
  const decision = async (id: string) => (await list()).decisiones.find((decision) => decision.id === id)
  const act = async (id: string, body: object) => (await call('POST', `/decisions/${id}/action`, body)).status
  return { demo, list, decision, act }
}

test('the overdue invoices match the open amounts, and return after they were resolved if they change', async () => {
  const { demo, decision, act } = await inbox()
  const company = companyOf(demo.organisations[0] as Organisation, demo)
  const overdue = company.trade.invoices.filter(
    (invoice) => invoice.currency === 'ARS' && invoice.due < TODAY && openCents(invoice),
  )
  const owed = overdue.reduce((sum, one) => sum + openCents(one), 0)
  await act('vencidas', { accion: 'resolver' })
  expect(await decision('vencidas')).toMatchObject({ estado: 'resuelta', importeCentavos: owed })

  for (const invoice of overdue.slice(0, 1)) registerPayment(company, invoice, { cents: 100 })
  expect(await decision('vencidas')).toMatchObject({ estado: 'pendiente', importeCentavos: owed - 100 })
})

test('a postponed exception still counts against the close, and returns on its day', async () => {
  const { demo, list, decision, act } = await inbox()
  const before = (await list()).resumen
  expect(await act('movimientos', { accion: 'posponer', dias: 0 })).toBe(400)
  await act('movimientos', { accion: 'posponer', dias: 3 })
  expect((await list()).resumen).toEqual(before)

  demo.today = () => addDays(TODAY, 2)
  expect((await decision('movimientos'))?.estado).toBe('pospuesta')
  demo.today = () => addDays(TODAY, 3)
  expect((await decision('movimientos'))?.estado).toBe('pendiente')
})

test('a member sees only the areas of their access, and cannot decide without the permission to edit', async () => {
  const { list, act } = await inbox('ventas')
  expect(new Set((await list()).decisiones.map(({ area }) => area))).toEqual(new Set(['facturas', 'pagos', 'stock']))
  expect(await act('vencidas', { accion: 'resolver' })).toBe(403)
})
