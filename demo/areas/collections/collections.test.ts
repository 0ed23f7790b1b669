import { expect, test } from 'vitest'
import { type CollectionsWorkspaceData, PAYOUT_FILTERS } from '#core/api/collectionRecords.ts'
import type { SettlementsWorkspaceData } from '#core/api/settlementRecords.ts'
import type { WidgetPayload } from '#core/api/widgetRecords.ts'
import { signIn } from '#tests/support/demoClient.ts'
import { createDemoApp } from '../../app.ts'
import { sumOf } from '../../company/sums.ts'

const { app } = await createDemoApp({ pace: 0, today: '2026-06-18' })
const [admin, seller] = [await signIn(app, 'admin'), await signIn(app, 'ventas')]
const fetchCollections = (query = '', user = admin) =>
  user.read<CollectionsWorkspaceData>('GET', `/collections/workspace?${query}`)

test('every filter finds something, and the list behind a total adds up to it', async () => {
  const data = await fetchCollections()
  const widget = await admin.read<WidgetPayload>('GET', '/widgets/ventas-acreditaciones-en-el-banco/data')
  expect(widget.cobros).toEqual(data)
  const { llego, falta_llegar, en_espera, sin_cruzar, sin_banco, sin_neto } = data.estado
  const figures = {
    acreditadas: llego,
    atrasadas: falta_llegar,
    en_espera,
    sin_cruzar,
    sin_banco,
    sin_neto: { cantidad: sin_neto, monto: 0 },
    todas: { cantidad: data.total_filas, monto: sumOf(data.por_tarjeta, (card) => card.neto_liquidado ?? 0) },
  }
  for (const filter of PAYOUT_FILTERS) {
    const { filas, estado } = await fetchCollections(`estado=${filter}&limite=5000`)
    expect(estado).toEqual(data.estado)
    expect(filas.length, filter).toBeGreaterThan(0)
    expect(figures[filter], filter).toMatchObject({
      cantidad: filas.length,
      monto: expect.closeTo(sumOf(filas, ({ neto }) => neto ?? 0)),
    })
  }
})

test('a month has the same total in the list, the calendar, the trend and the settlements', async () => {
  const days = 'desde=2026-05-01&hasta=2026-05-31'
  const { total_filas, calendario, evolucion, estado } = await fetchCollections(`mes=2026-05&periodo=rango&${days}`)
  const { resumen } = await admin.read<SettlementsWorkspaceData>('GET', `/settlements/workspace?${days}`)
  const { liquidaciones, neto_liquidado: neto, conciliadas_neto: arrived } = resumen
  expect([total_filas, calendario.total, estado.llego.monto]).toEqual([liquidaciones, neto, arrived])
  expect(evolucion.slice(5)).toMatchObject([{ mes: '2026-05', liquidaciones, neto }])
})

test("a seller gets neither the deductions nor the bank's credits", async () => {
  const { resumen, filas, evolucion, por_tarjeta } = await fetchCollections('estado=acreditadas', seller)
  expect(resumen).toEqual({ puede_ver_impuestos: false, puede_ver_conciliacion: false, porcentaje_conciliado: null })
  expect(filas[0]).toMatchObject({ estado_banco: null, fecha_acreditacion: null, banco_acreditado: null })
  expect([evolucion[0]?.alicuota_efectiva, por_tarjeta[0]?.conciliadas]).toEqual([null, null])
})
