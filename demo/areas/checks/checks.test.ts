import { expect, test } from 'vitest'
import type { CheckDetailRecord, ChecksWorkspaceData } from '#core/api/checkRecords.ts'
import type { WidgetPayload } from '#core/api/widgetRecords.ts'
import { signIn } from '#tests/support/demoClient.ts'
import { createDemoApp } from '../../app.ts'
import { sumOf } from '../../company/sums.ts'

const TODAY = '2026-06-18'
const { app } = await createDemoApp({ pace: 0, today: TODAY })
const [admin, seller] = [await signIn(app, 'admin'), await signIn(app, 'ventas')]
const fetchChecks = (query = '') => admin.read<ChecksWorkspaceData>('GET', `/checks-workspace?${query}`)

test('the portfolio has the same total in the widget, the list and every summary', async () => {
  const widget = await admin.read<WidgetPayload>('GET', '/widgets/cheques-cartera-de-cheques/data')
  expect(widget.cheques).toEqual(await fetchChecks('estado=todos&orden=fecha&dir=desc&limite=50'))

  const { filas, por_banco, por_estado, por_mes } = await fetchChecks('limite=5000')
  const sumAmounts = (checks: typeof filas) => sumOf(checks, ({ importe }) => importe ?? 0)
  expect(sumOf(por_banco, ({ total }) => total ?? 0)).toBeCloseTo(sumAmounts(filas))
  expect(sumOf(por_estado, ({ importe }) => importe ?? 0)).toBeCloseTo(sumAmounts(filas))
  expect(sumOf(por_mes, ({ total }) => total)).toBeCloseTo(sumAmounts(filas.filter(({ fecha }) => fecha)))
})

test("the agenda lists and adds up only the company's own checks", async () => {
  const { filas, agenda } = await fetchChecks('limite=5000')
  const june = filas.filter(({ fecha, estado_grupo }) => fecha?.startsWith('2026-06') && estado_grupo !== 'rechazado')
  const own = june.filter(({ direccion }) => direccion === 'emitido')
  expect(agenda.dias.flatMap(({ items }) => items)).toHaveLength(own.length)
  expect(own.length).toBeLessThan(june.length)
  const { vencido, a_vencer, pagado } = agenda.resumen
  const sums = [sumOf(agenda.dias, ({ total }) => total ?? 0), (vencido ?? 0) + (a_vencer ?? 0) + (pagado ?? 0)]
  for (const sum of sums) expect(sum).toBeCloseTo(sumOf(own, ({ importe }) => importe ?? 0))
})

test('every filter, alert, bank and status lists as many checks as its count says', async () => {
  const { resumen, alertas, por_banco, por_estado } = await fetchChecks()
  expect(alertas.map(({ titulo }) => titulo)).toEqual(['1 cheque rechazado', '2 cheques vencidos sin pagar'])
  const announced = [
    ['estado=activos', resumen.activos_n],
    ['estado=por_vencer', resumen.vencen_7d_n],
    ['estado=activos&tipo=CC', resumen.cc_n],
    ['estado=activos&direccion=emitidos', resumen.emitidos_n],
    ...alertas.map(({ filtro_estado, titulo }) => [`estado=${filtro_estado}`, Number.parseInt(titulo, 10)]),
    ...por_banco.map(({ clave, cantidad }) => [`plataforma=${clave}`, cantidad]),
    ...por_estado.map(({ clave, cantidad }) => [`estado_raw=${clave}`, cantidad]),
  ]
  for (const [query, count] of announced)
    expect([query, (await fetchChecks(`${query}`)).total_filas]).toEqual([query, count])
})

test('a period includes what is still to come, and the agenda can show any month', async () => {
  const [always, week] = [await fetchChecks('mes=2026-03'), await fetchChecks('periodo=7d&mes=2026-03')]
  expect(week.resumen.activos_importe).toBe(always.resumen.activos_importe)
  expect(week.resumen.pagados_n).toBeLessThan(always.resumen.pagados_n)
  expect(week.agenda).toEqual(always.agenda)
  expect(week.mes_agenda).toBe('2026-03')
})

test('the check that bounced is found by its tax id, and only users who may see the banks can open it', async () => {
  const [bounced] = (await fetchChecks('estado=rechazados')).filas
  expect((await fetchChecks(`buscar=${bounced?.emisor_cuit}&direccion=recibidos`)).filas).toContainEqual(bounced)
  const address = `/checks-workspace/detail?platform=${bounced?.platform}&ext_id=${bounced?.ext_id}`
  expect(await admin.read<CheckDetailRecord>('GET', address)).toMatchObject({
    fecha: TODAY,
    conciliado: false,
    emisor_razon_social: bounced?.emisor,
  })
  expect((await seller.call('GET', address)).status).toBe(403)
  expect((await admin.call('GET', '/checks-workspace?estado=constructor')).status).toBe(400)
})
