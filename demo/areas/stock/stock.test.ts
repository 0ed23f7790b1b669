import { expect, test } from 'vitest'
import type { InvoicingSetup } from '#core/api/invoicing/setupRecords.ts'
import { signIn } from '#tests/support/demoClient.ts'
import type { StockProduct, StockSummary } from '#workspaces/shared/inventory/records.ts'
import { createDemoApp } from '../../app.ts'
import { sumOf } from '../../company/sums.ts'

async function startDemo(name = 'admin') {
  const { app } = await createDemoApp({ pace: 0, today: '2026-06-18' })
  const client = await signIn(app, name, '/inventory')
  const fetchProducts = async (query = '') =>
    (await client.read<{ productos: StockProduct[] }>('GET', `/productos${query}`)).productos
  return { ...client, app, fetchProducts }
}

test('the summary, the catalogue and the warehouses show the same stock', async () => {
  const { read, fetchProducts } = await startDemo()
  const [summary, all] = [await read<StockSummary>('GET', '/resumen'), await fetchProducts()]
  const inDollars = all.filter(({ moneda }) => moneda === 'USD')
  expect(summary.unidadesTotales).toBe(
    sumOf(
      all.flatMap(({ porDeposito = [] }) => porDeposito),
      ({ cantidad }) => cantidad,
    ),
  )
  expect(await fetchProducts('?bajo_minimo=1')).toHaveLength(summary.bajoMinimo)
  expect(summary.valorizacion.find(({ moneda }) => moneda === 'USD')?.costoCentavos).toBe(
    sumOf(inDollars, ({ stockTotal, costoCentavos }) => stockTotal * Number(costoCentavos)),
  )
})

test('a rejected request changes nothing', async () => {
  const { app, call, fetchProducts } = await startDemo()
  const before = await fetchProducts()
  const [productId, index] = [before[0]?.id, before[0]?.porDeposito?.[0]?.warehouseId]
  const refused = [
    await call('POST', '/productos', { sku: 'pap-101', nombre: 'Otro' }),
    await call('POST', '/transferencias', {
      productId,
      desdeDepositoId: index,
      haciaDepositoId: index,
      cantidad: 1,
    }),
    await call('POST', '/movimientos', { productId, tipo: 'salida', cantidad: 1e6 }),
    await call('POST', '/movimientos', { productId, tipo: 'ajuste', cantidad: null }),
    await call('POST', '/productos/precios-masivos', { campo: 'precio', porcentaje: -100 }),
    await (await signIn(app, 'ventas')).call('POST', '/inventory/productos', { sku: 'N', nombre: 'Nuevo' }),
  ]
  expect(refused.map(({ status }) => status)).toEqual([409, 400, 409, 400, 400, 403])
  expect(await fetchProducts()).toEqual(before)
})

test("an invoice adds the VAT that the counter's price includes, and a typed price stays the same to the cent", async () => {
  const { app, read, fetchProducts } = await startDemo()
  await read('POST', '/productos', { sku: 'N-1', nombre: 'Nuevo', precioCentavos: 10_000 })
  const invoicing = await signIn(app, 'admin', '/invoicing')
  const product = (await invoicing.read<InvoicingSetup>('GET', '/setup')).products.at(-1)
  expect(product).toMatchObject({ name: 'Nuevo', unitPriceCents: 8264 })
  const priceAfter = async (change: object) => {
    await invoicing.read('POST', '/products', { ...product, ...change })
    return (await fetchProducts('?q=N-1'))[0]?.precioCentavos
  }
  expect([await priceAfter({ name: 'Otro' }), await priceAfter({ unitPriceCents: 10_000 })]).toEqual([10_000, 12_100])
})

test('an import finds products by SKU, sets the opening stock only for new ones, and never changes just the currency of an amount', async () => {
  const { read, fetchProducts } = await startDemo('contador')
  const send = (...filas: object[]) => read('POST', '/productos/importar', { filas })
  await send({ sku: 'A', nombre: 'Uno', moneda: 'USD', precioCentavos: 500, stockMinimo: 5, stockInicial: 10 })
  const again = await send(
    { sku: 'a', nombre: 'Dos', moneda: 'ARS', precioCentavos: null, stockMinimo: 0, stockInicial: 10 },
    { sku: 'B' },
  )
  expect(again).toMatchObject({ creados: 0, actualizados: 1, errores: [{ error: expect.any(String) }] })
  expect(await fetchProducts()).toMatchObject([
    { nombre: 'Dos', moneda: 'USD', precioCentavos: 500, stockMinimo: 0, stockTotal: 10 },
  ])
})
