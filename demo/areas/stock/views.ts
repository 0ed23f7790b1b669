// The company's products, warehouses and stock moves, in the form of the responses.
import type {
  StockMovement,
  StockProduct,
  StockSummary,
  StockValuation,
  Warehouse as WarehouseRow,
} from '#workspaces/shared/inventory/records.ts'
import { sumOf } from '../../company/sums.ts'
import { isBelowMinimum, roundQuantity, stockOf } from '../../company/trade/calculations.ts'
import type { Product, StockMove, Warehouse } from '../../company/trade/records.ts'
import type { Trade } from '../../company/trade/trade.ts'

/** The fields of a product that only the stock pages use. */
export const typeAndAttributes = new WeakMap<Product, Pick<StockProduct, 'tipo' | 'atributos'>>()

/** Returns the products that have stock. Services are invoiced, but never stored. */
export const goodsOf = ({ products }: Trade) => products.filter(({ kind, active }) => kind === 'product' && active)

/**
 * A product without an entry in typeAndAttributes is shown as simple, with no attributes. The
 * total asks stockOf for no warehouse in particular, while porDeposito asks once per warehouse,
 * inactive ones included. The final filter tests for a truthy quantity, so it drops warehouses at
 * zero but keeps a negative quantity visible.
 */
export const productRow = (trade: Trade, product: Product): StockProduct => ({
  id: product.id,
  sku: product.sku,
  barcode: product.barcode,
  nombre: product.name,
  categoria: product.line,
  ...(typeAndAttributes.get(product) ?? { tipo: 'simple', atributos: {} }),
  unidad: product.unit,
  moneda: product.currency,
  costoCentavos: product.costCents,
  precioCentavos: product.priceCents,
  stockMinimo: product.minimum,
  stockTotal: stockOf(trade, product),
  bajoMinimo: isBelowMinimum(trade, product),
  porDeposito: trade.warehouses
    .map((warehouse) => ({
      warehouseId: warehouse.id,
      depositoNombre: warehouse.name,
      cantidad: stockOf(trade, product, warehouse),
    }))
    .filter(({ cantidad }) => cantidad),
})

export const warehouseRow = ({ id, code, name, address, main, active }: Warehouse): WarehouseRow => ({
  id,
  codigo: code,
  nombre: name,
  direccion: address,
  principal: main,
  activo: active,
})

/**
 * The SKU and the names are read through the linked product and warehouse when the row is built.
 * The move itself holds only references to them.
 */
export const movementRow = (move: StockMove): StockMovement => ({
  id: move.id,
  fecha: move.date,
  tipo: move.kind,
  productId: move.product.id,
  sku: move.product.sku,
  productoNombre: move.product.name,
  depositoNombre: move.warehouse.name,
  cantidad: move.quantity,
  costoUnitarioCentavos: move.costCents,
  actor: move.actor,
  referencia: move.reference,
  notas: move.notes,
})

/**
 * Adds amounts without converting them, so the products passed in must all have the currency
 * moneda. stockSummary ensures this by grouping first.
 */
function stockValuation(trade: Trade, moneda: string, products: Product[]): StockValuation {
  // Each product's value is rounded to whole cents before it is added, so 2.5 units at 333 cents
  // count as 833. A missing cost or price adds 0, which is why the counts below tell how many
  // products have one.
  const worth = (amount: 'costCents' | 'priceCents') =>
    sumOf(products, (product) => Math.round(stockOf(trade, product) * (product[amount] ?? 0)))
  // Only null means unknown, so a cost of 0 counts as known. With 5 products of which 2 have null,
  // the result is 3 with cost and 2 without.
  const withCost = products.filter(({ costCents }) => costCents !== null).length
  const withPrice = products.filter(({ priceCents }) => priceCents !== null).length
  return {
    moneda,
    costoCentavos: worth('costCents'),
    ventaCentavos: worth('priceCents'),
    productosConCosto: withCost,
    productosConPrecio: withPrice,
    productosSinCosto: products.length - withCost,
    productosSinPrecio: products.length - withPrice,
  }
}

export function stockSummary(trade: Trade): StockSummary {
  // Every product figure starts from this list, so services and inactive products change neither
  // the counts nor the valuation.
  const goods = goodsOf(trade)
  return {
    productosActivos: goods.length,
    unidadesTotales: roundQuantity(sumOf(goods, (product) => stockOf(trade, product))),
    depositosActivos: trade.warehouses.filter(({ active }) => active).length,
    bajoMinimo: goods.filter((product) => isBelowMinimum(trade, product)).length,
    valorizacion: [...Map.groupBy(goods, ({ currency }) => currency)].map(([moneda, own]) =>
      stockValuation(trade, moneda, own),
    ),
  }
}
