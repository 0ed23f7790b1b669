/*
 * Checks bank and sales reconciliation end to end: each test starts its own demo app on a fixed
 * day, signs in as an administrator and reads the views through API requests. Some tests change
 * the company's records directly between two reads. They have to read again after that, because a
 * run compares its groups with the records only when a request opens it. The last test posts
 * decisions instead, and checks the status codes, the pending counts and the history.
 */
import { expect, test } from 'vitest'
import type { BankAccountingViews, ReconciliationMovement } from '#core/api/bankAccountingRecords.ts'
import { type Query, queryString } from '#core/api/path.ts'
import { signIn } from '#tests/support/demoClient.ts'
import type { Organization } from '../../accounts.ts'
import { createDemoApp } from '../../app.ts'
import { companyOf } from '../../company/company.ts'
import { postMissingEntries } from '../../company/journal/postMissingEntries.ts'
import { balanceOf } from '../../company/money/calculations.ts'
import type { BankAccount } from '../../company/money/records.ts'
import { registerPayment, voidPayment } from '../../company/trade/actions/payments.ts'
import type { Payment } from '../../company/trade/transactions.ts'

/**
 * The run ids used here depend on this day, because they hold a month counted back from it: 11
 * months before June 2026 gives `galicia-2025-07`, and 2 months before gives `bbva-2026-04`.
 */
const TODAY = '2026-06-18'

async function startDemo(corrida = 'galicia-2025-07', tipo = 'banco') {
  const { app, demo } = await createDemoApp({ pace: 0, today: TODAY })
  const admin = await signIn(app, 'admin', '/reconcile/bank-accounting')
  const fetchView = <View extends keyof BankAccountingViews>(vista: View, query: Query = {}) =>
    admin.read<BankAccountingViews[View]>('GET', queryString({ tipo, corrida, vista, ...query }))
  return {
    company: companyOf(demo.organizations[0] as Organization, demo),
    fetchView,
    work: (origen: string, table = {}) => fetchView('trabajo', { origen, tabla: JSON.stringify(table) }),
    // `decision` is spread last, so it can replace `corrida` and address another run.
    decide: async (decision: object) => (await admin.call('POST', '', { corrida, ...decision })).status,
  }
}

test("the statement ends with the account's balance, and entries that are posted later are proposed as matches", async () => {
  const { company, work, fetchView } = await startDemo()
  const { filas, workspace } = await work('banco')
  // The balance comes in pesos, so it is rounded after the conversion to cents to drop
  // floating-point noise.
  expect(Math.round(Number(filas[0]?.saldo) * 100)).toBe(balanceOf(company, company.money.accounts[0] as BankAccount))
  expect((await fetchView('cruces', { solo_diferencias: true })).grupos.every(({ confirmado }) => !confirmado)).toBe(
    true,
  )

  // The new entries share a source with statement lines that had no counterpart, so the next read
  // groups them and raises the revision.
  postMissingEntries(company, 'insumos', '2026-05-01', TODAY)
  const after = (await work('banco')).workspace
  expect(after.pendientes_banco).toBeLessThan(workspace.pendientes_banco)
  expect(after.revision).not.toBe(workspace.revision)
})

// The last value is the run's `sign`. With −1, 100 in the bank stands as −100 in the books, and
// 100 equals −1 × −100.
test.each([
  ['bbva-2026-04', 'banco', -1],
  ['ventas-2026-04', 'ventas', 1],
])('the confirmed groups of %s balance', async (run, type, sign) => {
  const { grupos } = await (await startDemo(run, type)).fetchView('cruces', { solo_confirmados: true })
  // Without this minimum, the next check would also pass on an empty list.
  expect(grupos.length).toBeGreaterThan(10)
  expect(grupos.filter((grupo) => grupo.importe_banco !== sign * Number(grupo.importe_contabilidad))).toEqual([])
})

test('a voided collection leaves its invoice without a match, and the next collection is proposed for it', async () => {
  const { company, fetchView, work } = await startDemo('ventas-2026-04', 'ventas')
  const countMatches = async () => {
    const { grupos } = await fetchView('cruces', { solo_confirmados: true })
    return [grupos.length, (await work('contabilidad')).workspace.pendientes_contabilidad]
  }
  const [confirmed = 0, pending = 0] = await countMatches()
  // The payment has to be the only one of its invoice. Voiding it then leaves the group without a
  // bank side, so the group is removed rather than proposed again.
  const payment = company.trade.payments.find(
    ({ invoice, voided, method }) =>
      !voided && method === 'transferencia' && invoice.date.startsWith('2026-04') && invoice.payments.length === 1,
  ) as Payment
  voidPayment(company, payment)
  expect(await countMatches()).toEqual([confirmed - 1, pending + 1])
  registerPayment(company, payment.invoice, { cents: payment.cents })
  // The new group is only proposed, since groups are confirmed automatically only when the run is
  // first opened. The invoice is no longer pending, but the confirmed count stays one lower.
  expect(await countMatches()).toEqual([confirmed - 1, pending])
})

test('filters, values, sort and export work on all records', async () => {
  const { work, fetchView } = await startDemo()
  const table = {
    filtros: { concepto: 'LIQUIDACION' },
    valores: { estado: ['Por revisar To review'] },
    orden: { campo: 'credito', direccion: 'asc' },
  }
  const { filas, total, workspace } = await work('banco', table)
  const cents = filas.map((row) => row.importe_centavos)
  expect(new Set(filas.map((row) => `${row.estado} ${row.concepto.split(' ')[0]}`))).toEqual(
    new Set(['propuesto Liquidación']),
  )
  expect(cents).toEqual(cents.toSorted((a, b) => a - b))
  // All three states are still offered, although the filter leaves rows of only one.
  expect(workspace.valores?.estado).toHaveLength(3)
  expect((await work('banco', { buscar: filas[0]?.importe.toFixed(2).replace('.', ',') })).filas).toContainEqual(
    filas[0],
  )
  const { exportacion } = await fetchView('exportar_trabajo', { origen: 'banco', tabla: JSON.stringify(table) })
  expect(exportacion?.tsv.split('\n')).toHaveLength(total + 1)
})

test('a decision is made once, with the current revision, and never in a read-only run', async () => {
  const { work, fetchView, decide } = await startDemo()
  const { filas, workspace } = await work('pendientes', { filtros: { origen: 'Banco' } })
  const [one, two] = filas as [ReconciliationMovement, ReconciliationMovement]
  const marking = {
    accion: 'conciliar_manual',
    a: [one.id, two.id],
    b: [],
    titulo: 'Dos',
    revision_fuente: workspace.revision,
  }
  // This run starts as certified, so it refuses the decision.
  expect(await decide({ ...marking, corrida: 'galicia-2025-01' })).toBe(403)
  // The first decision makes `revision_fuente` outdated, so the second is refused even though it
  // names another line.
  expect([await decide(marking), await decide({ ...marking, a: [filas[2]?.id] })]).toEqual([200, 409])

  const [group] = (await fetchView('cruces', { solo_confirmados: true })).grupos
  const release = {
    accion: 'desconciliar_parcial',
    grupo: group?.id,
    revision_grupo: group?.revision_grupo,
    a: [one.id],
  }
  // The release changes the group's version, so undoing it with the old `revision_grupo` is
  // refused.
  expect([await decide(release), await decide({ ...release, accion: 'deshacer' })]).toEqual([200, 409])
  // Two lines were matched and one was released, which leaves one fewer pending.
  expect((await work('pendientes')).workspace.pendientes_banco).toBe(workspace.pendientes_banco - 1)
  const history = (await fetchView('resumen', { pagina_historial: 1 })).historial_decisiones
  expect(history?.map(({ accion }) => accion)).toEqual(['desconciliar_parcial', 'conciliar_manual'])
})
