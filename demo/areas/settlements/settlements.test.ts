import { expect, test } from 'vitest'
import type { CardSalesReconciliation, SettlementMatch } from '#core/api/cardReconciliationRecords.ts'
import type { SettlementDetailRecord, SettlementRow, SettlementsWorkspaceData } from '#core/api/settlementRecords.ts'
import type { WidgetPayload } from '#core/api/widgetRecords.ts'
import { signIn } from '#tests/support/demoClient.ts'
import type { User } from '../../accounts.ts'
import { createDemoApp } from '../../app.ts'
import { sumOf } from '../../company/sums.ts'
import { scopeOf } from '../../routes/scopeOf.ts'
import findings from '../../widgets/findings.ts'
import { payoutStatus } from '../treasury/payouts.ts'
import { settlementsOf } from './figures.ts'

const { app, demo } = await createDemoApp({ pace: 0, today: '2026-06-18' })
const [admin, seller] = [await signIn(app, 'admin'), await signIn(app, 'ventas')]
const MAY = { desde: '2026-05-01', hasta: '2026-05-31' }
const IN_MAY = new URLSearchParams(MAY)
const fetchMay = (query = '', user = admin) =>
  user.read<SettlementsWorkspaceData>('GET', `/settlements/workspace?${IN_MAY}&${query}`)
const detailOf = (row: SettlementRow | undefined, user = admin) =>
  user.read<SettlementDetailRecord>('GET', `/settlements/detail?platform=${row?.platform}&ext_id=${row?.ext_id}`)

test("the month has the same total in the widget, the section's tiles and every breakdown", async () => {
  const data = await fetchMay()
  const fetchWidget = (id: string) =>
    admin.read<WidgetPayload>('GET', `/widgets/ventas-${id}/data?periodo=mes_anterior`)
  expect((await fetchWidget('detalle-de-liquidaciones')).liquidaciones).toEqual(data)
  const { neto_liquidado: net, bruto_liquidado: gross, comisiones, impuestos } = data.resumen
  const tiles = await Promise.all(['neto-liquidado', 'presentado', 'comisiones-y-costos', 'impuestos'].map(fetchWidget))
  expect(tiles.map(({ valor }) => valor)).toEqual([net, gross, comisiones, impuestos])
  for (const cut of [data.por_dia, data.por_sucursal, data.por_tarjeta, data.por_plataforma]) {
    expect(sumOf<{ neto_liquidado: number | null }>(cut, (row) => row.neto_liquidado ?? 0)).toBeCloseTo(net ?? 0)
  }
  expect(data.evolucion.at(-1)?.neto).toBe(net)
})

test('the payouts and the card reconciliation show the same bank status, also after a match is rejected', async () => {
  const user = demo.users[0] as User
  const scope = scopeOf(demo, { id: '', user, organization: user.organization, company: null }, MAY)
  async function countCredited() {
    const { resumen } = await fetchMay()
    const { liquidaciones: own } = await admin.read<CardSalesReconciliation>('GET', `/reconcile?${IN_MAY}`)
    const { llego } = payoutStatus(scope, settlementsOf(scope).filter(scope.matchesInPeriod))
    expect(llego).toEqual({ cantidad: resumen.conciliadas, monto: resumen.conciliadas_neto })
    expect([own.total, own.conciliadas]).toEqual([resumen.liquidaciones, resumen.conciliadas])
    expect([own.importe, own.importe_conciliado, own.importe_pendiente].map((cents) => cents / 100)).toEqual([
      resumen.neto_liquidado,
      resumen.conciliadas_neto,
      resumen.pendientes_neto,
    ])
    return own.conciliadas
  }
  const before = await countCredited()
  const matches = await admin.read<SettlementMatch[]>('GET', '/reconcile/matches')
  const match = matches.find(({ tipo, fecha }) => tipo === 'liquidacion_banco' && fecha.startsWith('2026-05-2'))
  await admin.read('PATCH', `/reconcile/matches/${match?.id}`, { accion: 'rechazar' })
  expect(await countCredited()).toBeLessThan(before)
})

test('the findings and the agent also count the payouts of a rejected match as missing', async () => {
  const { app, demo } = await createDemoApp({ pace: 0, today: '2026-06-18' })
  const { call, read } = await signIn(app, 'admin')
  const user = demo.users[0] as User
  const scope = scopeOf(demo, { id: '', user, organization: user.organization, company: null })
  async function askForFigure(text: string, figure: RegExp) {
    const { id } = await read<{ id: string }>('POST', '/conversations')
    await (await call('POST', `/conversations/${id}/chat`, { text })).text()
    return Number((await (await call('GET', `/conversations/${id}`)).text()).match(figure)?.[1])
  }
  const countMissingPayouts = async () => [
    Number(JSON.stringify(findings.data(scope)).match(/Sin acreditar en el banco: \*\*(\d+)/)?.[1]),
    await askForFigure('¿Me cobraron bien las tarjetas el mes pasado?', /hay \*\*(\d+) liquidaci/),
  ]
  const before = await countMissingPayouts()
  const matches = await read<SettlementMatch[]>('GET', '/reconcile/matches')
  const match = matches.find(({ tipo, fecha }) => tipo === 'liquidacion_banco' && fecha.startsWith('2026-05-2'))
  await call('PATCH', `/reconcile/matches/${match?.id}`, { accion: 'rechazar' })
  const more = (await countMissingPayouts()).map((count, index) => count - (before[index] ?? 0))
  expect(more).toEqual(Array(2).fill(match?.lados_a.length))
})

test('every tab and every breakdown lists as many settlements as its count says', async () => {
  const { resumen, por_sucursal, por_tarjeta, por_plataforma } = await fetchMay()
  const announced = {
    'estado=conciliadas': resumen.conciliadas,
    'estado=pendientes': resumen.pendientes_banco,
    'estado=con_diferencia': 1,
    'estado=sin_neto': 1,
    [`comercio=${por_sucursal[0]?.clave}`]: por_sucursal[0]?.liquidaciones,
    [`tarjeta=${por_tarjeta[0]?.clave}`]: por_tarjeta[0]?.liquidaciones,
    [`plataforma=${por_plataforma[0]?.clave}`]: por_plataforma[0]?.liquidaciones,
  }
  for (const [query, count] of Object.entries(announced)) expect((await fetchMay(query)).total_filas, query).toBe(count)
})

test("the settlement that an alert names is found by its number, and its details show the alert's amount", async () => {
  const alert = (await fetchMay()).alertas.find(({ tipo }) => tipo === 'difieren_ventas')
  const [row] = (await fetchMay(`buscar=${alert?.detalle.match(/\d{6}/)}`)).filas
  const { bruto, neto, ventas, conceptos, diferencia_ventas } = await detailOf(row)
  expect(diferencia_ventas).toBeCloseTo((bruto ?? 0) - sumOf(ventas, (sale) => sale.bruto ?? 0))
  expect(alert?.importe).toBe(Math.abs(diferencia_ventas ?? 0))
  expect(neto).toBeCloseTo((bruto ?? 0) - sumOf(conceptos, ({ importe }) => importe ?? 0))
})

test('only users who may see deductions and bank states get them', async () => {
  const [credited] = (await fetchMay('estado=conciliadas')).filas
  expect((await detailOf(credited)).acreditacion?.importe).toBe(credited?.neto)
  const [list, detail] = [await fetchMay('', seller), await detailOf(credited, seller)]
  expect(detail).toMatchObject({ conceptos: [], acreditacion: null, neto: credited?.neto })
  expect(JSON.stringify([list, detail])).not.toMatch(
    /"(comisiones|impuestos|\w*descontado|descuentos|alicuota|\w*conciliad|pendientes|estado_banco|fecha_acred)\w*":[^n]|atrasadas/,
  )
  for (const query of ['estado=pendientes', 'orden=alicuota']) {
    expect((await seller.call('GET', `/settlements/workspace?${query}`)).status).toBe(403)
  }
})
