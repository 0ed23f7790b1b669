/*
 * Checks that the widgets built on the same facts agree with each other, by reading them through
 * the demo server's own routes. The helpers put a widget straight into the organization's first
 * section and return its data path, which a signed-in user then reads. The tests share one server
 * and one organization, so added widgets stay, and a bill marked as paid remains marked for
 * whatever runs later.
 */
import { expect, test } from 'vitest'
import type { WidgetPayload, WidgetSource } from '#core/api/widgetRecords.ts'
import { signIn } from '#tests/support/demoClient.ts'
import type { Organization } from '../accounts.ts'
import { createDemoApp } from '../app.ts'
import { sectionsOf } from '../board/sections.ts'
import { companyOf } from '../company/company.ts'
import { sumOf } from '../company/sums.ts'
import { openCents } from '../company/trade/calculations.ts'

/**
 * The fixed day keeps relative periods such as `mes_anterior` on the same dates in every run.
 */
const { app, demo } = await createDemoApp({ pace: 0, today: '2026-06-15' })
const organization = demo.organizations[0] as Organization
const admin = await signIn(app, 'admin')
// Two stores with one name would merge into one group if anything grouped by name instead of by
// id.
for (const store of companyOf(organization, demo).trade.stores.slice(0, 2)) store.name = 'Dos locales'

function addWidget(tipo: string, fuente: WidgetSource) {
  const id = crypto.randomUUID()
  sectionsOf(organization, demo)[0]?.widgets.push({
    id,
    tipo,
    fuente,
    titulo: tipo,
    ancho: 1,
    posicion: 0,
    seccion_id: '',
  })
  return `/widgets/${id}/data`
}
/**
 * Every call adds another widget. `query` holds the filters of the request, separate from the
 * widget's stored source.
 */
const fetchWidget = (tipo: string, fuente: WidgetSource, query = '') =>
  admin.read<WidgetPayload>('GET', `${addWidget(tipo, fuente)}?${query}`)
/**
 * A group in which no record has an amount has a null `valor`, which counts as zero here.
 */
const sum = (values: Array<number | null> = []) => sumOf(values, (value) => value ?? 0)
const pointsSum = ({ puntos }: WidgetPayload) => sum(puntos?.map(({ valor }) => valor))

// Taxes and promotions are selected by `origen` because `centsOf` looks only at that field to
// choose the cost; with `entidad` it would return the net amount.
test.each<WidgetSource>([
  { entidad: 'ventas', metrica: 'bruto' },
  { entidad: 'liquidaciones' },
  { entidad: 'movimientos' },
  { entidad: 'facturas', metrica: 'cantidad' },
  { origen: 'facturacion', moneda: 'USD' },
  { origen: 'impuestos', alcance: 'todo' },
  { origen: 'promociones' },
])('every kind of widget shows the same amount for %j', async (selection) => {
  const source = { ...selection, periodo: '90d' }
  const { valor } = await fetchWidget('kpi', source)
  const stacked = await fetchWidget('apilado', { ...source, dividir: 'comercio' })
  // Without this, a source with no records would pass, since empty charts also add up to zero.
  expect(valor).toBeTruthy()
  for (const other of [
    pointsSum(await fetchWidget('barras', { ...source, agrupar: 'plataforma' })),
    pointsSum(await fetchWidget('linea', { ...source, agrupar: 'semana' })),
    sum(stacked.series?.flatMap(({ valores }) => valores)),
    sum((await fetchWidget('comparativo', source)).filas_comparativo?.map(({ actual }) => actual)),
  ]) {
    // Points are converted to currency units before they are added, so a difference below 0.05 is
    // tolerated.
    expect(other).toBeCloseTo(valor ?? 0, 1)
  }
})

test("filtering by a point's reference returns the value of that point, and only widgets with a search use the searched text", async () => {
  const sales = { entidad: 'ventas', metrica: 'bruto' }
  for (const agrupar of ['plataforma', 'comercio']) {
    const [first] = (await fetchWidget('barras', { ...sales, agrupar })).puntos ?? []
    // For stores, `ref` is the id, so the filter finds one store even though two share a name.
    expect((await fetchWidget('kpi', sales, `${agrupar}=${first?.ref}`)).valor).toBe(first?.valor)
  }
  expect(await fetchWidget('barras', sales, 'buscar=nada+parecido')).toMatchObject({ puntos: [] })
  expect((await fetchWidget('kpi', { origen: 'facturacion' }, 'buscar=nada+parecido')).valor).toBeTruthy()
  // Invoices have no platform, so `findFacts` drops them all when the request filters by one.
  expect(await fetchWidget('antiguedad', { origen: 'facturacion' }, 'plataforma=PrismaStandard')).toEqual({
    puntos: [],
  })
})

test('a designed chart of each store has one row a day for every store, also if two have the same name', async () => {
  const { visualizacion } = await fetchWidget('visualizacion', {
    entidad: 'ventas',
    periodo: '7d',
    dividir: 'comercio',
  })
  const rows = visualizacion?.filas.map(({ grupo, fecha }) => `${grupo} ${fecha}`) ?? []
  expect(rows).toHaveLength(5 * 7)
  // If the two stores had the same `grupo`, the 35 rows would have only 28 distinct labels.
  expect(new Set(rows).size).toBe(rows.length)
})

test('the waterfall ends at its net amount, and the aging contains everything that is open', async () => {
  const { bruto = 0, neto, pasos } = await fetchWidget('cascada', { periodo: 'mes_anterior' })
  // The steps carry their sign, so adding them to the gross amount gives the net amount.
  expect(sum([bruto, ...(pasos?.map(({ valor }) => valor) ?? [])])).toBeCloseTo(neto ?? 0, 1)
  expect(pasos?.at(-1)?.tipo).toBe('diferencia')
  // One settlement of that month has no net amount. It is counted in `sin_dato` and left out of
  // `valor`.
  expect(await fetchWidget('kpi', { periodo: 'mes_anterior' })).toMatchObject({ valor: neto, sin_dato: 1 })

  const aging = await fetchWidget('antiguedad', { origen: 'facturacion', periodo: '7d' })
  // This sum has no date limit although the widget asks for seven days: the aging must include
  // older debts too. Only pesos count, the default currency of a source.
  const open = sumOf(companyOf(organization, demo).trade.invoices, (one) =>
    one.currency === 'ARS' ? openCents(one) : 0,
  )
  expect(pointsSum(aging)).toBeCloseTo(open / 100, 1)
  expect(sum([aging.vencido ?? 0, aging.a_vencer ?? 0])).toBeCloseTo(open / 100, 1)
})

test('a bill that a user marks as paid stays so, and without permission users can neither do that nor see bank data', async () => {
  const table = addWidget('tabla', { entidad: 'facturas', periodo: 'todo' })
  const bills = async (reader = admin) => (await reader.read<WidgetPayload>('GET', table)).filas ?? []
  const { _ref } = (await bills()).find(({ estado }) => estado === 'vencida') ?? {}
  const limited = await signIn(app, 'impuestos')
  expect((await limited.call('PUT', '/records/marca', { ..._ref, estado: 'pagada' })).status).toBe(403)
  // Rows for this user carry no `_ref`, the reference that a request to mark a record needs.
  expect((await bills(limited)).filter((row) => row._ref)).toEqual([])
  expect((await limited.call('GET', addWidget('kpi', { entidad: 'movimientos' }))).status).toBe(403)

  await admin.call('PUT', '/records/marca', { ..._ref, estado: 'pagada' })
  // Look the bill up by its id, as its state is no longer `vencida`.
  expect((await bills()).find((row) => row._ref?.ext_id === _ref?.ext_id)).toMatchObject({
    estado: 'pagada',
    _marca: 'pagada',
  })
})
