/*
 * Checks the card sales endpoints through a running demo app with two users, an admin and a
 * seller. The tests compare figures that reach the client by different paths: widget against
 * workspace, counts against listed rows, and the admin's answer against the seller's. All of them
 * only read, so they share one app.
 */
import { expect, test } from 'vitest'
import type { SaleDetailRecord, SalesWorkspaceData } from '#core/api/cardSaleRecords.ts'
import type { WidgetPayload } from '#core/api/widgetRecords.ts'
import { signIn } from '#tests/support/demoClient.ts'
import { createDemoApp } from '../../app.ts'
import { sumOf } from '../../company/sums.ts'

/**
 * The fixed day makes the widget's `mes_anterior` the same period as the dates in `MAY`.
 */
const { app } = await createDemoApp({ pace: 0, today: '2026-06-18' })
const [admin, seller] = [await signIn(app, 'admin'), await signIn(app, 'ventas')]
const MAY = 'desde=2026-05-01&hasta=2026-05-31'
const fetchMay = (query = '', user = admin) => user.read<SalesWorkspaceData>('GET', `/sales/workspace?${MAY}&${query}`)

test("the month has the same total in the widget, the section's tile and every breakdown", async () => {
  const data = await fetchMay()
  const fetchWidget = (id: string) =>
    admin.read<WidgetPayload>('GET', `/widgets/ventas-${id}/data?periodo=mes_anterior`)
  expect((await fetchWidget('detalle-de-ventas-con-tarjeta')).ventas).toEqual(data)
  // A missing value becomes NaN, to which no sum is close, so the comparisons below fail.
  const total = (await fetchWidget('ventas-con-tarjeta')).valor ?? Number.NaN
  for (const cut of [
    [data.resumen],
    data.por_dia,
    data.por_cuotas,
    data.por_sucursal,
    data.por_tarjeta,
    data.por_plataforma,
  ]) {
    // Adding amounts that are already in units can leave a floating-point remainder, hence the
    // approximate comparison.
    expect(sumOf<{ bruto_vendido: number | null }>(cut, (row) => row.bruto_vendido ?? 0)).toBeCloseTo(total)
  }
  // The trend ends with the requested period's month, so its last row is May.
  expect(data.evolucion.at(-1)?.bruto).toBe(total)
})

test('every tab and every breakdown lists as many sales as its count says', async () => {
  const { resumen, por_cuotas, por_sucursal, por_tarjeta, por_plataforma } = await fetchMay()
  const drills = { cuotas: por_cuotas, comercio: por_sucursal, tarjeta: por_tarjeta, plataforma: por_plataforma }
  const announced = [
    ['estado=en_cuotas', resumen.en_cuotas_operaciones],
    ['estado=sin_liquidar', resumen.sin_liquidar_operaciones],
    ['estado=devoluciones', resumen.devoluciones_operaciones],
    ['cuotas=contado', resumen.contado_operaciones],
    ...Object.entries(drills).flatMap(([name, groups]) =>
      groups.map((group) => [`${name}=${group.clave}`, group.operaciones]),
    ),
  ]
  // Keeps each query beside its count, so a mismatch shows which filter caused it.
  expect(
    await Promise.all(announced.map(async ([query]) => [query, (await fetchMay(`${query}`)).total_filas])),
  ).toEqual(announced)
})

test('only users who may see taxes get the costs', async () => {
  // Descending installments bring financed sales onto the first page, where one with a visible
  // rate can be found.
  const dearest = (await fetchMay('orden=cuotas&dir=desc')).filas.find((sale) => sale.alicuota_financiacion)
  const address = `/sales/detail?platform=${dearest?.platform}&ext_id=${dearest?.ext_id}`
  expect((await admin.read<SaleDetailRecord>('GET', address)).costo_financiero).toBeGreaterThan(0)
  const shown = JSON.stringify([await fetchMay('estado=en_cuotas', seller), await seller.read('GET', address)])
  // Proves that the seller did get a sale's detail. Without it, an error response would pass the
  // next check.
  expect(shown).toContain('"hermanas"')
  // Matches a digit or the `t` of `true` after the key, so null costs and a false flag are
  // allowed.
  expect(shown).not.toMatch(/"(costo_financiero|alicuota_financiacion|cargo_campana|puede_ver_impuestos)":[\dt]/)
})
