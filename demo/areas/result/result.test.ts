import { expect, test } from 'vitest'
import type { ProfitabilityWorkspaceData } from '#core/api/profitabilityRecords.ts'
import type { SettlementsWorkspaceData } from '#core/api/settlementRecords.ts'
import type { TaxesWorkspaceData } from '#core/api/taxRecords.ts'
import type { WidgetPayload } from '#core/api/widgetRecords.ts'
import { signIn } from '#tests/support/demoClient.ts'
import type { User } from '../../accounts.ts'
import { createDemoApp } from '../../app.ts'
import { sumOf } from '../../company/sums.ts'
import { computeFigure, findFacts } from '../../figures/facts.ts'
import { scopeOf } from '../../routes/scopeOf.ts'

const { app, demo } = await createDemoApp({ pace: 0, today: '2026-06-18' })
const admin = await signIn(app, 'admin')
const fetchMay = (query = '') =>
  admin.read<ProfitabilityWorkspaceData>('GET', `/profitability/workspace?periodo=mes_anterior&${query}`)
const lineOf = ({ cascada }: ProfitabilityWorkspaceData, id: string) => cascada.find((line) => line.id === id)?.actual

test.each(['', 'comercio=lanus', 'sociedad=logistica'])(
  'the lines match the totals of their own screens: %s',
  async (query) => {
    const data = await fetchMay(query)
    const { resumen } = await admin.read<SettlementsWorkspaceData>(
      'GET',
      `/settlements/workspace?periodo=mes_anterior&${query}`,
    )
    const user = demo.users[0] as User
    const filters = { periodo: 'mes_anterior', ...Object.fromEntries(new URLSearchParams(query)) }
    const scope = scopeOf(demo, { id: '', user, organization: user.organization, company: null }, filters)
    const widgetFigure = (origen: string) => computeFigure(findFacts(scope, { origen }), { metrica: 'bruto' }).valor

    expect(['cards', 'fees', 'taxes', 'invoiced', 'expenses'].map((id) => Math.abs(lineOf(data, id) ?? 0))).toEqual([
      resumen.bruto_liquidado,
      resumen.comisiones,
      resumen.impuestos,
      ...['facturacion', 'facturas'].map(widgetFigure),
    ])
    const taxes = await admin.read<TaxesWorkspaceData>('GET', `/taxes/workspace?periodo=mes_anterior&${query}`)
    const { comisiones_cobro, impuestos_cobro, impuestos_banco } = data.resumen
    expect(impuestos_banco).toBe(taxes.resumen.por_origen?.bancos ?? 0)
    expect(comisiones_cobro + impuestos_cobro + impuestos_banco).toBeCloseTo(taxes.resumen.total_descontado ?? 0)
    const ordinary = data.cascada.filter(({ grupo }) => grupo === 'ingreso' || grupo === 'costo')
    expect(sumOf(ordinary, ({ actual }) => actual)).toBeCloseTo(data.resumen.resultado_operativo)
    expect(data.evolucion.at(-1)?.resultado).toBe(data.resumen.resultado_operativo)
    for (const cut of [data.por_canal, data.por_sucursal]) {
      expect(sumOf<{ bruto: number }>(cut, ({ bruto }) => bruto)).toBeCloseTo(resumen.bruto_liquidado ?? 0)
    }
    expect(lineOf(data, 'purchases') === 0).toBe(query.startsWith('comercio'))
  },
)

test.each(['ARS', 'USD'])("the purchases in %s are the month's orders that were not cancelled", async (moneda) => {
  type Order = { fecha: string; moneda: string; estado: string; totalCentavos: number }
  const { ordenes } = await admin.read<{ ordenes: Order[] }>('GET', '/purchases/ordenes')
  const own = ordenes.filter(
    (orden) => orden.fecha.startsWith('2026-05') && orden.moneda === moneda && orden.estado !== 'cancelada',
  )
  expect(own).not.toEqual([])
  expect(lineOf(await fetchMay(`moneda=${moneda}`), 'purchases')).toBe(-sumOf(own, (one) => one.totalCentavos) / 100)
})

test('the widget shows the same as the route, one month has a loss, and dollars are separate', async () => {
  const data = await fetchMay()
  const widget = await admin.read<WidgetPayload>('GET', '/widgets/resultado-resultado/data?tipo_fecha=presentacion')
  expect(widget.rentabilidad).toEqual(data)
  expect(data.evolucion.filter(({ resultado }) => resultado < 0).map(({ mes }) => mes)).toEqual(['feb 2026'])
  const dollars = await fetchMay('moneda=USD')
  expect(dollars).toMatchObject({ moneda: 'USD', por_canal: [] })
  expect(dollars.resumen.ingresos_brutos).toBeGreaterThan(0)
})

test.each([
  ['ventas', '', 403],
  ['admin', 'moneda=EUR', 400],
] as const)('the request of %s with "%s" gets %i', async (name, query, status) => {
  const user = await signIn(app, name)
  expect((await user.call('GET', `/profitability/workspace?${query}`)).status).toBe(status)
})
