import { expect, test } from 'vitest'
import type { InvestmentsWorkspaceData } from '#core/api/investmentRecords.ts'
import type { PortfolioData } from '#core/api/portfolioRecords.ts'
import { signIn } from '#tests/support/demoClient.ts'
import { createDemoApp } from '../../app.ts'
import { sumOf } from '../../company/sums.ts'

// This is a Sunday, so the last values are Friday's.
const { app } = await createDemoApp({ pace: 0, today: '2026-06-14' })
const admin = await signIn(app, 'admin')
const atBanks = (query = '') =>
  admin.read<InvestmentsWorkspaceData>('GET', `/investments-workspace?periodo=90d&${query}`)
const fetchWidget = <Payload>(id: string) => admin.read<Payload>('GET', `/widgets/inversiones-${id}`)

test.each(['', 'moneda=USD', 'plataforma=BBVA'])(
  'positions, banks, chart and history have the same total: %s',
  async (query) => {
    const { monedas, moneda_activa, posiciones, por_banco, evolucion, historial } = await atBanks(query)
    const total = monedas.find(({ moneda }) => moneda === moneda_activa)?.cartera_vigente ?? 0
    expect(total).toBeGreaterThan(0)
    for (const figure of [
      sumOf(posiciones, ({ valor }) => valor ?? 0),
      sumOf(por_banco, ({ vigente }) => vigente ?? 0),
      sumOf(historial, ({ fecha, valor }) => (fecha === '2026-06-12' ? (valor ?? 0) : 0)),
      evolucion.at(-1)?.total,
    ]) {
      expect(figure).toBeCloseTo(total)
    }
  },
)

test.each([
  ['estado=vencidos', ['PF-7041', 'PF-7043']],
  ['estado=todas&plataforma=BBVA&buscar=PLAZO&orden=rendimiento&dir=asc', ['PF-7044', 'PF-7043']],
  ['sociedad=logistica', []],
])('%s', async (query, ids) => {
  expect((await atBanks(query)).posiciones.map(({ ext_id }) => ext_id)).toEqual(ids)
})

test('the widget shows the same as the route, and not to users who may not see the banks', async () => {
  expect(await fetchWidget('fondos-y-plazos-fijos/data')).toEqual({ cartera_inversiones: await atBanks() })
  const seller = await signIn(app, 'ventas')
  for (const path of ['/investments-workspace', '/widgets/inversiones-resumen/data']) {
    expect((await seller.call('GET', path)).status).toBe(403)
  }
})

test('the accounts add up to the portfolio, and its income to what was collected', async () => {
  const { inversiones: data } = await fetchWidget<{ inversiones: PortfolioData }>('resumen/data')
  const accounts = Object.values(data.por_cuenta ?? {})
  expect(accounts.map((groups) => groups.flatMap(({ posiciones }) => posiciones).length)).toEqual([20, 3])
  for (const { moneda, invertido, efectivo, rendimiento } of data.grupos) {
    const parts = accounts.flat().filter((part) => part.moneda === moneda)
    expect(sumOf(parts, (part) => part.rendimiento.resultado ?? 0)).toBe(rendimiento.resultado)
    expect(
      sumOf(
        parts.flatMap(({ posiciones }) => posiciones),
        ({ valor }) => valor ?? 0,
      ),
    ).toBe(invertido)
    expect(rendimiento.final).toBe((invertido ?? 0) + (efectivo ?? 0))
    expect(
      sumOf(data.eventos, (evento) => (evento.moneda === moneda && evento.estado === 'Cobrado' && evento.importe) || 0),
    ).toBe(rendimiento.ingresos)
  }
})

test('a purchase and a sale move money between cash and investments, and change no total', async () => {
  const { inversiones: data } = await fetchWidget<{ inversiones: PortfolioData }>('movimientos/data')
  const trades = data.movimientos.filter(({ tipo }) => tipo === 'Compra' || tipo === 'Venta')
  expect(trades.map(({ tipo, moneda }) => `${tipo} ${moneda}`).sort()).toEqual([
    'Compra ARS',
    'Compra USD',
    'Venta ARS',
    'Venta USD',
  ])
  for (const { fecha, moneda, importe, nombre } of trades) {
    const { evolucion = [], posiciones = [] } = data.grupos.find((group) => group.moneda === moneda) ?? {}
    const index = evolucion.findIndex((point) => point.fecha === fecha)
    const [before, after] = [index - 1, index].map((at) => evolucion[at])
    const moved = (after?.efectivo ?? 0) - (before?.efectivo ?? 0)
    expect(moved).toBe(importe)
    expect(((after?.invertido ?? 0) - (before?.invertido ?? 0)) / -moved).toBeCloseTo(1, 0)
    expect(posiciones.map((posicion) => posicion.nombre)).not.toContain(nombre)
  }
})
