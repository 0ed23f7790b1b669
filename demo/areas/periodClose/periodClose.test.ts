import { expect, test } from 'vitest'
import type { BankAccountingViews } from '#core/api/bankAccountingRecords.ts'
import { type Query, queryString } from '#core/api/path.ts'
import type { ControlCenterData, FeeSlaReport } from '#core/api/periodCloseRecords.ts'
import { signIn } from '#tests/support/demoClient.ts'
import type { Organization } from '../../accounts.ts'
import { createDemoApp } from '../../app.ts'
import { companyOf } from '../../company/company.ts'
import { reverseEntry } from '../../company/journal/actions.ts'
import { postMissingEntries } from '../../company/journal/postMissingEntries.ts'
import type { Entry } from '../../company/journal/records.ts'
import { sumOf } from '../../company/sums.ts'
import { isOpen } from './exceptions.ts'

const RUN = 'bbva-2026-04'

async function startDemo(corridaId = RUN, today = '2026-06-18') {
  const { app, demo } = await createDemoApp({ pace: 0, today })
  const admin = await signIn(app, 'admin', '/reconcile')
  const reviewer = await signIn(app, 'contador', '/reconcile')
  const toCompany = { method: 'POST', headers: reviewer.headers, body: '{"org_id":"cruz-del-sur"}' }
  await app.request('/api/estudio/cambiar', toCompany)

  const fetchView = <View extends keyof BankAccountingViews>(vista: View, query: Query = {}) =>
    admin.read<BankAccountingViews[View]>(
      'GET',
      `/bank-accounting${queryString({ corrida: corridaId, vista, ...query })}`,
    )
  const decide = async (body: object) =>
    (await admin.call('POST', '/bank-accounting', { corrida: corridaId, ...body })).status
  const fetchExceptions = (run = corridaId) => admin.read<ControlCenterData>('GET', `/control/centro?corrida=${run}`)
  const step = async (path: string, body = {}, user = admin) =>
    (await user.call('POST', `/control/${path}`, { corridaId, ...body })).status
  async function prepare(run = corridaId) {
    const items = (await fetchExceptions(run)).items.filter(isOpen)
    const cents = (side: string) => sumOf(items, (item) => (item.lado === side ? item.importeCentavos : 0))
    return step('certificar/preparar', {
      corridaId: run,
      partidasBancoCentavos: cents('banco'),
      partidasLibrosCentavos: cents('contabilidad'),
    })
  }
  return {
    demo,
    admin,
    fetchView,
    decide,
    fetchExceptions,
    step,
    prepare,
    certify: (run = corridaId) => step('certificar/aprobar', { corridaId: run }, reviewer),
    async confirmAll() {
      for (const { id, confirmado } of (await fetchView('cruces')).grupos)
        if (!confirmado) await decide({ accion: 'confirmar', grupo: id })
    },
  }
}

test('the dashboard has the same counts as the run and its exceptions', async () => {
  const { fetchView, fetchExceptions } = await startDemo()
  const months = (await fetchView('tablero')).tablero?.find(({ corrida }) => corrida === RUN)?.mensual ?? []
  const pending = sumOf(months, ({ banco, contabilidad }) => banco.pendientes + contabilidad.pendientes)
  const { resumen } = await fetchView('resumen')
  expect(pending).toBeGreaterThan(0)
  expect([
    Number(resumen?.pendientes_banco) + Number(resumen?.pendientes_contabilidad),
    (await fetchExceptions()).totalAbiertas,
  ]).toEqual([pending, pending])
})

test('approved rules allow one batch, which leaves out the matches that do not balance', async () => {
  const { fetchView, decide } = await startDemo('galicia-2025-07')
  expect((await fetchView('resumen')).automatica?.confirmables).toBe(0)
  await decide({ accion: 'aprobar_regla', version: 1 })
  const { automatica, resumen } = await fetchView('resumen')
  const batch = {
    accion: 'confirmar_aprobadas',
    cantidad: automatica?.confirmables,
    lote_revision: automatica?.lote_revision,
  }
  expect([await decide(batch), await decide(batch)]).toEqual([200, 409])
  expect((await fetchView('resumen')).resumen?.propuestos).toBe(Number(resumen?.propuestos) - Number(batch.cantidad))
})

test.each(['banco', 'contabilidad'])(
  'an item of %s is adjusted once, in the books, by an entry that cancels it, and is open again once that is voided',
  async (side) => {
    const { demo, fetchView, fetchExceptions, step } = await startDemo()
    const before = await fetchExceptions()
    const adjustment = {
      ...before.items.findLast(({ lado }) => lado === side),
      cuentaBanco: 'bbva',
      cuentaContrapartida: '5.4.01',
      glosa: 'Ajuste',
    }
    for (const wrong of [{ cuentaBanco: 'Caja' }, { cuentaContrapartida: 'Deudores por ventas' }])
      expect(await step('ajuste-asiento', { ...adjustment, ...wrong })).toBe(400)
    expect([await step('ajuste-asiento', adjustment), await step('ajuste-asiento', adjustment)]).toEqual([200, 409])
    const company = companyOf(demo.organizations[0] as Organization, demo)
    const entry = company.journal.entries.at(-1) as Entry
    expect(entry.text).toBe('Ajuste')
    expect(await fetchExceptions()).toMatchObject({
      totalAbiertas: before.totalAbiertas - 1,
      totalResueltas: 1,
      auditoria: [{ actor: 'Mariana Ríos' }],
    })
    const { grupos } = await fetchView('cruces', { solo_confirmados: true })
    expect(grupos[0]).toMatchObject({ manual: true, diferencia: 0 })

    reverseEntry(company, entry, 'Mariana Ríos')
    const { totalAbiertas, importeAbiertoAbsCentavos } = before
    expect(await fetchExceptions()).toMatchObject({ totalAbiertas, importeAbiertoAbsCentavos })
  },
)

test('a bank charge that was booked as an adjustment is not booked again automatically', async () => {
  const { demo, fetchExceptions, step } = await startDemo()
  const charge = (await fetchExceptions()).items.find(({ causa }) => causa === 'comision_bancaria')
  await step('ajuste-asiento', { ...charge, cuentaBanco: 'bbva', cuentaContrapartida: '5.4.01', glosa: 'Ajuste' })
  const company = companyOf(demo.organizations[0] as Organization, demo)
  postMissingEntries(company, 'insumos', '2026-04-01', '2026-06-18')
  const { items } = await fetchExceptions()
  const found = items.filter(({ concepto, fecha }) => concepto === charge?.concepto && fecha === charge?.fecha)
  expect(found).toHaveLength(1)
})

test('a certified period stays as it was signed, reports that there is more, and includes it once it is reopened', async () => {
  const { demo, fetchView, step, prepare, certify, confirmAll } = await startDemo()
  await confirmAll()
  expect([await prepare(), await certify()]).toEqual([200, 200])
  const signed = (await fetchView('resumen')).resumen
  const company = companyOf(demo.organizations[0] as Organization, demo)
  postMissingEntries(company, 'insumos', '2026-06-01', '2026-06-18', 'Mariana Ríos')
  const { resumen, revision } = await fetchView('resumen')
  expect([resumen, revision?.length]).toEqual([signed, 1])
  await step('certificar/reabrir', { motivo: 'Llegaron movimientos' })
  expect((await fetchView('resumen')).resumen?.propuestos).toBeGreaterThan(0)
})

test('items are carried over once, and only from an earlier period of the same account', async () => {
  const { fetchExceptions, step } = await startDemo()
  const carryOver = (corridaOrigenId: string) => step('roll-forward', { corridaOrigenId, periodoOrigen: 'Enero' })
  const before = await fetchExceptions()
  expect([
    await carryOver('galicia-2025-01'),
    await carryOver('bbva-2026-01'),
    await carryOver('bbva-2026-01'),
  ]).toEqual([400, 200, 200])
  expect((await fetchExceptions()).items).toEqual([expect.objectContaining({ arrastradaDe: 'Enero' }), ...before.items])
})

test('adjusting a carried item settles it, here and in the run that it came from', async () => {
  const { fetchView, fetchExceptions, step } = await startDemo()
  const fetchPendingCounts = async () =>
    (await Promise.all([RUN, 'bbva-2026-01'].map((corrida) => fetchView('resumen', { corrida })))).map(
      ({ resumen }) => resumen?.pendientes_contabilidad,
    )
  const [here] = await fetchPendingCounts()
  await step('roll-forward', { corridaOrigenId: 'bbva-2026-01', periodoOrigen: 'Enero' })
  await step('ajuste-asiento', {
    ...(await fetchExceptions()).items[0],
    cuentaBanco: 'bbva',
    cuentaContrapartida: '5.4.01',
    glosa: 'Ajuste',
  })
  expect((await fetchExceptions()).items[0]).toMatchObject({ arrastradaDe: 'Enero', estado: 'ajustada' })
  expect(await fetchPendingCounts()).toEqual([here, 0])
})

test.each([
  ['open', 0],
  ['certified', 1],
])(
  'a payout that arrives in the next period is matched there; the earlier period, %s, then has %i open',
  async (state, left) => {
    const [before, run] = ['bbva-2026-07', 'bbva-2026-10']
    const { fetchView, decide, step, prepare, certify, confirmAll } = await startDemo(run, '2026-12-27')
    if (state === 'certified') expect([await prepare(before), await certify(before)]).toEqual([200, 200])
    await step('roll-forward', { corridaOrigenId: before, periodoOrigen: 'Julio' })

    const { filas, workspace } = await fetchView('trabajo', { origen: 'pendientes', tabla: '{"buscar":"112727,58"}' })
    const idsOf = (side: string) => filas.filter(({ lado }) => lado === side).map(({ id }) => id)
    const match = { accion: 'conciliar_manual', a: idsOf('banco'), b: idsOf('contabilidad') }
    expect([match.a.length, match.b.length]).toEqual([1, 1])
    expect(await decide({ ...match, revision_fuente: workspace.revision })).toBe(200)
    const revision_fuente = (await fetchView('trabajo', { corrida: before, origen: 'pendientes' })).workspace.revision
    const again = { ...match, a: [], revision_fuente, corrida: before }
    expect(await decide(again)).toBe(state === 'open' ? 409 : 403)

    for (const corrida of [before, run]) {
      const { resumen } = await fetchView('resumen', { corrida })
      const { grupos } = await fetchView('cruces', { corrida, limite: 1000 })
      const inMatches = sumOf(grupos, ({ diferencia }) => diferencia ?? 0)
      const pending = Number(resumen?.importe_pendiente_banco) + Number(resumen?.importe_pendiente_contabilidad)
      expect(resumen?.diferencia).toBeCloseTo(pending + inMatches)
    }
    const countOpenLines = async () =>
      (await fetchView('resumen', { corrida: before })).resumen?.pendientes_contabilidad
    expect(await countOpenLines()).toBe(left)
    if (state === 'open') expect([await prepare(before), await certify(before)]).toEqual([200, 200])
    expect(await countOpenLines()).toBe(left)
    await confirmAll()
    expect([await prepare(), await certify()]).toEqual([200, 200])
  },
)

test('after a second person certifies a prepared period, nothing changes until it is reopened', async () => {
  const { fetchExceptions, step, prepare, certify, confirmAll, decide } = await startDemo()
  expect(await prepare()).toBe(409)
  await confirmAll()
  await prepare()
  const resolve = { ...(await fetchExceptions()).items[0], estado: 'resuelta' }
  expect(await step('certificar/aprobar')).toBe(403)
  await step('excepcion', resolve)
  expect(await certify()).toBe(409)
  await prepare()
  expect(await certify()).toBe(200)
  expect([await step('excepcion', resolve), await decide({ accion: 'confirmar', grupo: 'grupo-1' })]).toEqual([
    403, 403,
  ])
  expect([await step('certificar/reabrir', { motivo: 'Un error' }), await step('excepcion', resolve)]).toEqual([
    200, 200,
  ])
})

test('saving a contract changes the audit, however its platform is spelled', async () => {
  const { admin, step } = await startDemo()
  const fetchFeeAudit = () => admin.read<FeeSlaReport>('GET', '/control/fee-sla?plataforma=MercadoPago')
  const before = await fetchFeeAudit()
  expect(before.cantidadSobrecargos).toBeLessThan(5)
  const contract = {
    plataforma: 'mercadopago',
    medioPago: 'debito',
    arancelBp: 50,
    ivaSobreArancelBp: 21_00,
    slaDiasHabiles: 0,
    toleranciaBp: 5,
  }
  expect([await step('contratos', { ...contract, arancelBp: -1 }), await step('contratos', contract)]).toEqual([
    400, 200,
  ])
  const after = await fetchFeeAudit()
  expect([after.contratos.length, after.porPlataforma.length]).toEqual([before.contratos.length, 4])
  expect(Math.min(after.cantidadSobrecargos, after.cantidadDemoradas)).toBeGreaterThan(10)
})
