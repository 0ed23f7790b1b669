import { expect, test } from 'vitest'
import type { BankAccountingViews, ReconciliationRun } from '#core/api/bankAccountingRecords.ts'
import type { ControlCenterData, FeeSlaReport } from '#core/api/periodCloseRecords.ts'
import { signIn } from '#tests/support/demoClient.ts'
import type { Organisation } from '../../accounts.ts'
import { createDemoApp } from '../../app.ts'
import { companyOf } from '../../company/company.ts'
import { sumOf } from '../../company/sums.ts'
import { isOpen } from './exceptions.ts'

const RUN = 'bbva-2026-04'

async function start(corridaId = RUN) {
  const { app, demo } = await createDemoApp({ pace: 0, today: '2026-06-18' })
  const admin = await signIn(app, 'admin', '/reconcile')
  const centre = () => admin.read<ControlCenterData>('GET', `/control/centro?corrida=${corridaId}`)
  const step = async (path: string, body = {}, user = admin) =>
    (await user.call('POST', `/control/${path}`, { corridaId, ...body })).status
  async function prepare() {
    const items = (await centre()).items.filter(isOpen)
    const cents = (side: string) => sumOf(items, (item) => (item.lado === side ? item.importeCentavos : 0))
    return step('certificar/preparar', {
      partidasBancoCentavos: cents('banco'),
      partidasLibrosCentavos: cents('contabilidad'),
    })
  }
  return {
    app,
    demo,
    admin,
    centre,
    step,
    prepare,
    summary: () => admin.read<ReconciliationRun>('GET', `/bank-accounting?vista=resumen&corrida=${corridaId}`),
    decide: async (body: object) =>
      (await admin.call('POST', '/bank-accounting', { corrida: corridaId, ...body })).status,
  }
}

test('the dashboard counts what the run and its exceptions count', async () => {
  const { admin, summary, centre } = await start()
  const { tablero } = await admin.read<BankAccountingViews['tablero']>('GET', '/bank-accounting?vista=tablero')
  const months = tablero?.find(({ corrida }) => corrida === RUN)?.mensual ?? []
  const pending = sumOf(months, ({ banco, contabilidad }) => banco.pendientes + contabilidad.pendientes)
  const { resumen } = await summary()
  expect(pending).toBeGreaterThan(0)
  expect([
    Number(resumen?.pendientes_banco) + Number(resumen?.pendientes_contabilidad),
    (await centre()).totalAbiertas,
  ]).toEqual([pending, pending])
})

test('approved rules allow one batch, which leaves the matches that do not balance', async () => {
  const { summary, decide } = await start('galicia-2025-07')
  expect((await summary()).automatica?.confirmables).toBe(0)
  await decide({ accion: 'aprobar_regla', version: 1 })
  const { automatica, resumen } = await summary()
  const batch = {
    accion: 'confirmar_aprobadas',
    cantidad: automatica?.confirmables,
    lote_revision: automatica?.lote_revision,
  }
  expect([await decide(batch), await decide(batch)]).toEqual([200, 409])
  expect((await summary()).resumen?.propuestos).toBe(Number(resumen?.propuestos) - Number(batch.cantidad))
})

test.each(['banco', 'contabilidad'])(
  'an item of %s is adjusted once, in the books, by an entry that cancels it',
  async (side) => {
    const { demo, admin, centre, step } = await start()
    const before = await centre()
    const adjustment = {
      ...before.items.findLast(({ lado }) => lado === side),
      cuentaBanco: 'bbva',
      cuentaContrapartida: '5.4.01',
      glosa: 'Ajuste',
    }
    expect(await step('ajuste-asiento', { ...adjustment, cuentaBanco: 'Caja' })).toBe(400)
    expect([await step('ajuste-asiento', adjustment), await step('ajuste-asiento', adjustment)]).toEqual([200, 409])
    expect(companyOf(demo.organisations[0] as Organisation, demo).journal.entries.at(-1)?.text).toBe('Ajuste')
    expect(await centre()).toMatchObject({
      totalAbiertas: before.totalAbiertas - 1,
      totalResueltas: 1,
      auditoria: [{ actor: 'Mariana Ríos' }],
    })
    const { grupos } = await admin.read<BankAccountingViews['cruces']>(
      'GET',
      `/bank-accounting?vista=cruces&corrida=${RUN}`,
    )
    expect(grupos[0]).toMatchObject({ manual: true, diferencia: 0 })
  },
)

test("items are carried once, and only from the same account's past", async () => {
  const { centre, step } = await start()
  const carry = (corridaOrigenId: string) => step('roll-forward', { corridaOrigenId, periodoOrigen: 'Enero' })
  const before = await centre()
  expect([await carry('galicia-2025-01'), await carry('bbva-2026-01'), await carry('bbva-2026-01')]).toEqual([
    400, 200, 200,
  ])
  expect((await centre()).items).toEqual([expect.objectContaining({ arrastradaDe: 'Enero' }), ...before.items])
})

test('adjusting a carried item leaves nothing new pending, here or in the run that it came from', async () => {
  const { admin, centre, step } = await start()
  async function pending() {
    const runs = [RUN, 'bbva-2026-01'].map((run) =>
      admin.read<ReconciliationRun>('GET', `/bank-accounting?vista=resumen&corrida=${run}`),
    )
    return (await Promise.all(runs)).map(({ resumen }) => resumen?.pendientes_contabilidad)
  }
  const before = await pending()
  await step('roll-forward', { corridaOrigenId: 'bbva-2026-01', periodoOrigen: 'Enero' })
  await step('ajuste-asiento', {
    ...(await centre()).items[0],
    cuentaBanco: 'bbva',
    cuentaContrapartida: '5.4.01',
    glosa: 'Ajuste',
  })
  expect((await centre()).items[0]).toMatchObject({ arrastradaDe: 'Enero', estado: 'ajustada' })
  expect(await pending()).toEqual(before)
})

test('a second person certifies what was prepared, and then nothing changes until it is reopened', async () => {
  const { app, centre, step, prepare, decide } = await start()
  await prepare()
  const reviewer = await signIn(app, 'contador', '/reconcile')
  await app.request('/api/estudio/cambiar', {
    method: 'POST',
    headers: reviewer.headers,
    body: '{"org_id":"cruz-del-sur"}',
  })
  const resolve = { ...(await centre()).items[0], estado: 'resuelta' }
  expect(await step('certificar/aprobar')).toBe(403)
  await step('excepcion', resolve)
  expect(await step('certificar/aprobar', {}, reviewer)).toBe(409)
  await prepare()
  expect(await step('certificar/aprobar', {}, reviewer)).toBe(200)
  expect([await step('excepcion', resolve), await decide({ accion: 'confirmar', grupo: 'grupo-1' })]).toEqual([
    403, 403,
  ])
  expect([await step('certificar/reabrir', { motivo: 'Un error' }), await step('excepcion', resolve)]).toEqual([
    200, 200,
  ])
})

test('saving a contract changes the audit, however its platform is spelt', async () => {
  const { admin, step } = await start()
  const audit = () => admin.read<FeeSlaReport>('GET', '/control/fee-sla?plataforma=MercadoPago')
  const before = await audit()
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
  const after = await audit()
  expect([after.contratos.length, after.porPlataforma.length]).toEqual([before.contratos.length, 4])
  expect(Math.min(after.cantidadSobrecargos, after.cantidadDemoradas)).toBeGreaterThan(10)
})
