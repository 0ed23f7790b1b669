/*
 * Tests the reconciliation routes through a demo app with a fixed date. The first test compares
 * the report and the match list with figures computed directly from the company's records. The
 * second rejects a match, checks how its money moves within the report, and undoes the decision to
 * get the first report back.
 */
import { expect, test } from 'vitest'
import type { CardSalesReconciliation, SettlementMatch } from '#core/api/cardReconciliationRecords.ts'
import { signIn } from '#tests/support/demoClient.ts'
import type { Organization } from '../../accounts.ts'
import { createDemoApp } from '../../app.ts'
import { companyOf } from '../../company/company.ts'
import { bankStatus } from '../../company/money/calculations.ts'
import { sumOf } from '../../company/sums.ts'
import { proposeAllMatches } from './proposals.ts'

const [DESDE, TODAY] = ['2026-04-20', '2026-06-18']

async function startDemo() {
  const { app, demo } = await createDemoApp({ pace: 0, today: TODAY })
  const admin = await signIn(app, 'admin', '/reconcile')
  return {
    app,
    demo,
    admin,
    // Each call sends a new request, so a test can compare the report before and after a decision.
    period: () => admin.read<CardSalesReconciliation>('GET', `?desde=${DESDE}&hasta=${TODAY}`),
    matches: () => admin.read<SettlementMatch[]>('GET', '/matches'),
  }
}

test("the period's amounts match the company's, and every doubtful match is listed with equal totals on both sides", async () => {
  const { demo, period, matches } = await startDemo()
  const company = companyOf(demo.organizations[0] as Organization, demo)
  const { settlements } = company.money
  // Selects the settlements by payday with both ends included, independently of the route's own
  // filter.
  const own = settlements.filter(({ payday }) => DESDE <= payday && payday <= TODAY)
  const { liquidaciones, detalle } = await period()
  expect(liquidaciones).toMatchObject({
    total: own.length,
    importe: sumOf(own, (one) => one.netCents ?? 0),
    importe_conciliado: sumOf(own, (one) => (one.bankedOn ? (one.netCents ?? 0) : 0)),
    pendientes_de_acreditar: own.filter((one) => bankStatus(one, TODAY) === 'atrasada').length,
  })
  // Fails if one of the detail lists is empty, since the other assertions would then say little
  // about it.
  expect(Object.values(detalle).map((rows) => rows.length)).not.toContain(0)

  const rows = await matches()
  const bankAmount = ({ lados_b }: SettlementMatch) => Math.abs(sumOf(lados_b, ({ importe }) => importe ?? 0))
  // Proves two things: ids don't repeat, and the list is cut at its limit of 300.
  expect(new Set(rows.map(({ id }) => id)).size).toBe(300)
  // The cut must not drop doubtful matches, so their number equals that of all proposals.
  expect(rows.filter(({ confianza }) => confianza === 'media')).toHaveLength(
    proposeAllMatches(company).filter(({ doubtful }) => doubtful).length,
  )
  // Compares absolute amounts, because a reversal has a credit on one side and the same amount as
  // a negative on the other. The tolerance absorbs rounding of decimal units.
  expect(rows.filter((row) => Math.abs(bankAmount(row) - row.importe) > 0.001)).toEqual([])
})

test("rejecting a match removes its money from the bank's total, until the rejection is undone", async () => {
  const { app, admin, period, matches } = await startDemo()
  const before = await period()
  // Only payouts can have several lines on side a, so this picks a match that covers more than one
  // settlement.
  const match = (await matches()).find(({ lados_a, fecha }) => lados_a.length > 1 && fecha < '2026-06-10')
  const decide = async (accion: string, user = admin) =>
    (await user.call('PATCH', `/matches/${match?.id}`, { accion })).status
  expect(await decide('rechazar', await signIn(app, 'ventas', '/reconcile'))).toBe(403)
  // Repeating a decision succeeds, the opposite decision conflicts until the first is undone, and
  // an unknown action is a bad request.
  expect([await decide('rechazar'), await decide('rechazar'), await decide('confirmar'), await decide('x')]).toEqual([
    200, 200, 409, 400,
  ])

  const after = await period()
  const parted = match?.lados_a.length ?? 0
  // The report's total is in cents and the match's amount is in units, hence the division by 100.
  expect((before.liquidaciones.importe_conciliado - after.liquidaciones.importe_conciliado) / 100).toBe(match?.importe)
  // Each settlement of the match returns to the pending list, and its bank credit joins the
  // unidentified ones.
  expect(after.detalle.pendientes).toHaveLength(before.detalle.pendientes.length + parted)
  expect(after.detalle.sin_identificar).toHaveLength(before.detalle.sin_identificar.length + parted)
  await decide('deshacer')
  expect(await period()).toEqual(before)
})
