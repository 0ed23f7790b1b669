/*
 * Tests the tax routes through requests to a demo app and compares them with what the settlements
 * page, the banks page and a widget report for the same month. All tests share one app and, except
 * for the error cases, one admin client.
 */
import { expect, test } from 'vitest'
import type { BanksData } from '#core/api/bankRecords.ts'
import type { SettlementsWorkspaceData } from '#core/api/settlementRecords.ts'
import type { TaxDailyRecord, TaxesWorkspaceData } from '#core/api/taxRecords.ts'
import type { WidgetPayload } from '#core/api/widgetRecords.ts'
import { signIn } from '#tests/support/demoClient.ts'
import { createDemoApp } from '../../app.ts'
import { sumOf } from '../../company/sums.ts'

/**
 * The fixed day in June makes May the previous month, so the widget's mes_anterior covers the same
 * period as MAY.
 */
const { app } = await createDemoApp({ pace: 0, today: '2026-06-18' })
const admin = await signIn(app, 'admin')
const MAY = 'desde=2026-05-01&hasta=2026-05-31'
const fetchMay = (query = '') => admin.read<TaxesWorkspaceData>('GET', `/taxes/workspace?${MAY}&${query}`)
const sum = (rows: Array<{ importe: number | null }>) => sumOf(rows, ({ importe }) => importe ?? 0)

test('the month is what the settlements deducted and the banks charged in pesos, in every breakdown', async () => {
  const data = await fetchMay()
  const widget = await admin.read<WidgetPayload>(
    'GET',
    '/widgets/impuestos-descuentos-del-periodo/data?periodo=mes_anterior',
  )
  expect(widget.impuestos).toEqual(data)
  const { resumen: settled } = await admin.read<SettlementsWorkspaceData>('GET', `/settlements/workspace?${MAY}`)
  const { impuestos: charges = [] } = await admin.read<BanksData>('GET', `/banks?${MAY}`)
  // The banks page lists charges as negative cents, while the summary has positive units, hence
  // the minus sign and the division.
  expect(data.resumen.por_origen).toEqual({ liquidaciones: settled.total_descontado, bancos: -sum(charges) / 100 })
  // The rows are already converted to units, so adding them can differ from the total in the last
  // decimals.
  expect(sum(data.filas)).toBeCloseTo(data.resumen.total_descontado ?? 0)
  // The trend ends with the period shown, so its last month is May and must equal the total of the
  // summary.
  expect(data.evolucion.at(-1)?.total).toBe(data.resumen.total_descontado)
  expect((await fetchMay('origen=liquidaciones')).resumen.comisiones_financiero).toBe(settled.comisiones)
})

test.each(['', 'tipo_fecha=presentacion&comercio=online'])('under "%s" the days add up to their row', async (query) => {
  const { filas } = await fetchMay(query)
  // Makes sure that the data contains a row whose rate rests on the gross. Otherwise the loop
  // could pass without comparing such a rate.
  expect(new Set(filas.map((row) => row.alicuota_fuente))).toContain('bruto')
  for (const row of filas) {
    // Concept, province and platform, together with the origin added below, identify one row. A
    // row without a province has to be requested with __none__.
    const own = `concepto=${row.concepto_codigo}&jurisdiccion=${row.jurisdiccion_codigo ?? '__none__'}&plataforma=${row.plataforma}`
    const { dias, total } = await admin.read<TaxDailyRecord>(
      'GET',
      `/taxes/daily?${MAY}&${query}&${own}&origen=${row.origen}`,
    )
    expect(sum(dias)).toBeCloseTo(row.importe ?? 0)
    expect(total).toMatchObject({ base: row.base, liquidaciones: row.liquidaciones, alicuota: row.alicuota_efectiva })
  }
})

test.each(['comercio=quilmes', 'tarjeta=Visa', 'plataforma=GetNet'])(
  'a filter by %s leaves out the charges of the banks',
  async (query) => {
    // The banks give null and not 0, because sumAmounts returns null when it finds no entry.
    expect((await fetchMay(query)).resumen.por_origen).toEqual({ liquidaciones: expect.any(Number), bancos: null })
  },
)

// The name constructor exists on every object by inheritance, so that case proves that concepts
// are looked up among own keys only.
test.each([
  ['ventas', 'workspace', 403],
  ['ventas', 'daily?concepto=arancel', 403],
  ['admin', 'workspace?origen=caja', 400],
  ['admin', 'daily?concepto=constructor', 404],
])('%s gets an error response from %s', async (user, path, status) => {
  expect((await (await signIn(app, user)).call('GET', `/taxes/${path}`)).status).toBe(status)
})
