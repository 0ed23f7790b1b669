/*
 * Tests the promotions workspace through the demo's own routes, as an administrator and as a
 * seller. The tests share one app with a fixed date and only read from it, so their order does not
 * matter. They compare figures that reach the user by different ways, instead of fixed amounts.
 */
import { expect, test } from 'vitest'
import type { SalesWorkspaceData } from '#core/api/cardSaleRecords.ts'
import type { PromotionsWorkspaceData } from '#core/api/promotionRecords.ts'
import type { WidgetPayload } from '#core/api/widgetRecords.ts'
import { signIn } from '#tests/support/demoClient.ts'
import { createDemoApp } from '../../app.ts'
import { sumOf } from '../../company/sums.ts'

const { app } = await createDemoApp({ pace: 0, today: '2026-06-18' })
const [admin, seller] = [await signIn(app, 'admin'), await signIn(app, 'ventas')]
const fetchQuarter = (query = '', user = admin) =>
  user.read<PromotionsWorkspaceData>('GET', `/promotions/workspace?periodo=90d&${query}`)

test('the financing is the same as in the card sales, in the widget and in every breakdown', async () => {
  const data = await fetchQuarter()
  // The widget is asked with a search text and must still equal the workspace without one, so the
  // search must not affect it.
  const widget = await admin.read<WidgetPayload>(
    'GET',
    '/widgets/ventas-costo-de-las-promociones/data?periodo=90d&buscar=x',
  )
  expect(widget.promociones).toEqual(data)
  const { resumen: sales } = await admin.read<SalesWorkspaceData>('GET', '/sales/workspace?periodo=90d')
  expect(data.resumen?.costo_financiero).toBe(sales.costo_financiero)
  // Each breakdown must place every promoted sale in exactly one row, or its sum would differ from
  // the total. The amounts are decimals, hence `toBeCloseTo`.
  for (const cut of [data.mix_cuotas, data.por_plan, data.por_sucursal, data.por_tarjeta, data.por_plataforma]) {
    expect(sumOf<{ bruto: number }>(cut, (row) => row.bruto)).toBeCloseTo(data.resumen?.bruto_en_promocion ?? 0)
  }
})

test('a plan, an installment group and each alert open as many sales as their count says', async () => {
  const { por_plan, mix_cuotas, alertas } = await fetchQuarter()
  const [plan] = por_plan
  // The order of these queries must match the expected list below: the plan, the group at position
  // 3 of `mix_cuotas`, then the alerts in the order of the response. An alert without sales is
  // left out of it, so the sample must contain all three.
  const leads = [`plataforma=${plan?.plataforma}&tarjeta=${plan?.tarjeta}&cuotas=${plan?.cuotas}`, 'cuotas=7_mas']
  leads.push('estado=con_costo&buscar=atipica', 'estado=sin_costo', 'estado=campanas')
  const found = await Promise.all(leads.map(async (query) => (await fetchQuarter(query)).total_filas))
  expect(found).toEqual([plan?.operaciones, mix_cuotas[3]?.operaciones, ...alertas.map(({ cantidad }) => cantidad)])
})

test('without the permission, the response has no costs and the list cannot be sorted by them', async () => {
  const shown = JSON.stringify(await fetchQuarter('', seller))
  expect(shown).toContain('"bruto_en_promocion":')
  // A cost field may be present, but its value must start with `n`, as null does.
  expect(shown).not.toMatch(/"(costo_|iva_|alicuota_|cargo_|tasa_promedio)\w+":[^n]/)
  expect((await seller.call('GET', '/promotions/workspace?orden=costo')).status).toBe(403)
})
