import { expect, test } from 'vitest'
import type { SectionRecord, WidgetSendResult } from '#core/api/boardRecords.ts'
import type { SettlementCalendar } from '#core/api/treasuryRecords.ts'
import type { WidgetDetail, WidgetPayload } from '#core/api/widgetRecords.ts'
import { signIn } from '#tests/support/demoClient.ts'
import { createDemoApp } from '../../app.ts'
import { sumOf } from '../../company/sums.ts'

const { app } = await createDemoApp({ pace: 0, today: '2026-06-15' })
const [admin, ventas] = [await signIn(app, 'admin'), await signIn(app, 'ventas')]
const TABLE = '/widgets/ventas-ultimas-liquidaciones'

const detailOf = (id: string, query: Record<string, string>) =>
  admin.read<WidgetDetail>('GET', `/widgets/${id}/detalle?${new URLSearchParams(query)}`)
const amountOf = ({ filas = [], totales = {} }: WidgetDetail) =>
  sumOf(filas, (row) => Number(row[Object.keys(totales)[0] ?? '']))

test.each([
  ['ventas-ventas-por-dia', { plataforma: 'PrismaStandard', periodo: '7d' }],
  ['ventas-ventas-por-sucursal', { periodo: '7d' }],
  ['ventas-neto-por-semana', { tipo_fecha: 'presentacion' }],
  ['ventas-descuentos-por-concepto', {}],
  ['cobranzas-facturacion-por-mes', {}],
])('the records behind each point of %s add up to it, with the filters %j', async (id, filters) => {
  const { puntos = [] } = await admin.read<WidgetPayload>('GET', `/widgets/${id}/data?${new URLSearchParams(filters)}`)
  expect(puntos.filter(({ valor }) => valor).length).toBeGreaterThan(1)
  for (const { ref = '', valor, cantidad } of puntos) {
    const detail = await detailOf(id, { ...filters, ref })
    expect(detail.filas).toHaveLength(cantidad ?? -1)
    expect(amountOf(detail)).toBeCloseTo(valor ?? 0)
  }
})

test('a payout in the calendar opens its settlements and their sales', async () => {
  const { dias } = await admin.read<SettlementCalendar>('GET', '/widgets/tesoreria-calendario/data?mes=2026-03')
  const [fecha, entry] = [dias[0]?.fecha, dias[0]?.plataformas[0]]
  const detail = await detailOf('tesoreria-calendario', { ref: JSON.stringify({ fecha, plataforma: entry?.codigo }) })
  expect(amountOf(detail)).toBeCloseTo(entry?.neto ?? -1)
  expect(amountOf(detail.operaciones ?? {})).toBeGreaterThan(amountOf(detail))
})

test('rows are sent only after a confirmation, to a real destination, and once', async () => {
  const send = (destino: string, confirmar: boolean) =>
    admin.read<WidgetSendResult>('POST', `${TABLE}/enviar`, { destino, confirmar, filtros: { periodo: '90d' } })
  const { listos, omitidos, errores } = await send('EBS producción', false)
  expect(Math.min(listos, omitidos, errores)).toBeGreaterThan(0)
  expect(await send('Sistema de gestión', true)).toMatchObject({ simulado: true, listos, enviados: 0 })
  expect(await send('EBS producción', true)).toMatchObject({ simulado: false, enviados: listos })
  expect(await send('EBS producción', true)).toMatchObject({ enviados: 0, ya_enviados: listos, errores })
})

test('an alert says which channels it uses and whether its condition is met today', async () => {
  const alert = (cuando: string, canales: string[]) =>
    ventas.read('POST', '/alerts', { condicion: { widget: 'ventas-operaciones', cuando, valor: 5 }, canales })
  expect(await alert('mayor', ['Gerencia'])).toEqual({ llega_a: ['Gerencia'], hoy: { ya_se_cumple: true } })
  expect(await alert('menor', [])).toMatchObject({ llega_a: { length: 5 }, hoy: { ya_se_cumple: false } })
})

test('a user who may edit the board can resize, move and remove widgets', async () => {
  const id = 'ventas-neto-liquidado'
  expect((await ventas.call('DELETE', `/widgets/${id}`)).status).toBe(403)
  expect((await admin.call('PATCH', `/widgets/${id}`, { posicion: 99 })).status).toBe(400)
  await admin.call('PATCH', `/widgets/${id}`, { ancho: 2 })
  await admin.call('PATCH', `/widgets/${id}`, { posicion: 2 })
  await admin.call('DELETE', '/widgets/ventas-ventas-con-tarjeta')
  const moved = (await admin.read<SectionRecord[]>('GET', '/board')).find((one) => one.id === 'ventas')?.widgets[1]
  expect(moved).toMatchObject({ id, ancho: 2, posicion: 1 })
  expect(moved?.fuente?.distribucion?.columnas).toBeUndefined()
})
