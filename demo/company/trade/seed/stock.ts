import { daysBetween } from '#locale/calendar.ts'
import { stockOf } from '../calculations.ts'
import { BEST_SELLER_NAMES, bestSellersOf } from '../catalogue.ts'
import { subtractVat } from '../newRecords.ts'
import type { Product, StockMove, Warehouse } from '../records.ts'
import { amountSignOf, formatVoucherNumber, isBilled } from '../vouchers.ts'
import { cyclicItem, type Seed, sortAndNumber } from './seed.ts'

const DAYS = 30

function createStockMove(
  date: string,
  product: Product,
  warehouse: Warehouse,
  kind: StockMove['kind'],
  quantity: number,
  reference: string,
): StockMove {
  return {
    id: '',
    date,
    product,
    warehouse,
    kind,
    quantity,
    costCents: product.costCents,
    reference,
    notes: '',
    actor: 'Depósito',
  }
}

/** Returns the stock moves of received orders: the arrival, the transfer of a part to a shop, and the sale there. */
function listArrivals({ trade, random, day }: Seed): StockMove[] {
  const bestSellers = new Set(bestSellersOf(trade))
  return trade.orders.flatMap(({ date, receivedOn, warehouse, number, lines }) => {
    const daysAgo = daysBetween(receivedOn ?? date, day(0))
    if (daysAgo >= DAYS) return []
    return lines.flatMap((line) => {
      const { product, received, unitCents } = line
      if (!product || !received) return []
      const moves: StockMove[] = [
        {
          ...createStockMove(day(daysAgo), product, warehouse, 'entrada', received, `OC #${number}`),
          costCents: subtractVat(unitCents, line),
        },
      ]
      const shop = warehouse.main ? cyclicItem(trade.warehouses, random.between(1, 3)) : warehouse
      const sent = Math.ceil(received * (bestSellers.has(product) ? 0.3 : 0.8))
      if (daysAgo >= 1 && shop !== warehouse) {
        moves.push(
          createStockMove(day(daysAgo - 1), product, warehouse, 'transferencia_salida', -sent, `A ${shop.name}`),
          createStockMove(day(daysAgo - 1), product, shop, 'transferencia_entrada', sent, `De ${warehouse.name}`),
        )
      }
      if (daysAgo >= 6)
        moves.push(
          createStockMove(day(daysAgo - 6), product, shop, 'salida', -Math.ceil(sent * 0.85), 'Ventas de la semana'),
        )
      return moves
    })
  })
}

function listDeliveries({ trade, day }: Seed): StockMove[] {
  return trade.invoices
    .filter((invoice) => invoice.date > day(DAYS) && isBilled(invoice))
    .flatMap((invoice) => {
      const warehouse = cyclicItem(trade.warehouses, invoice.company === 'insumos' ? 0 : -1)
      const [kind, record] =
        amountSignOf(invoice) > 0 ? (['salida', 'Remito'] as const) : (['entrada', 'Devolución'] as const)
      return invoice.lines.map(({ product, quantity }) =>
        createStockMove(
          invoice.date,
          product as Product,
          warehouse,
          kind,
          -amountSignOf(invoice) * quantity,
          `${record} ${formatVoucherNumber(invoice)}`,
        ),
      )
    })
}

/** Returns an opening stock that keeps every warehouse from falling below 0. */
function listOpeningMoves({ trade, random, size, day }: Seed, moves: StockMove[]): StockMove[] {
  const byProduct = Map.groupBy(moves, ({ product }) => product)
  const bestSellers = new Set(bestSellersOf(trade))
  return trade.products
    .filter(({ kind, active }) => kind === 'product' && active)
    .flatMap((product) =>
      trade.warehouses.flatMap((warehouse) => {
        let [held, lowest] = [0, 0]
        for (const moved of byProduct.get(product) ?? []) {
          if (moved.warehouse === warehouse) held += moved.quantity
          lowest = Math.min(lowest, held)
        }
        const usual = bestSellers.has(product) ? 160 * size : product.currency === 'USD' ? 6 : 36 * Math.min(size, 1)
        const quantity = (warehouse.main ? Math.ceil((usual * random.between(20, 150)) / 100) : 0) - lowest
        return quantity ? [createStockMove(day(DAYS), product, warehouse, 'entrada', quantity, 'Stock inicial')] : []
      }),
    )
}

export function seedStock(seed: Seed) {
  const { trade, day } = seed
  const breakages = [6, 30, 75].map((index, week) => ({
    ...createStockMove(
      day(3 + 7 * week),
      cyclicItem(trade.products, index),
      cyclicItem(trade.warehouses, 0),
      'ajuste',
      -1 - week,
      'Recuento',
    ),
    notes: 'Envases dañados',
  }))
  const moves = [...listArrivals(seed), ...listDeliveries(seed), ...breakages]
  sortAndNumber(moves, 'mov')
  trade.stockMoves = [...listOpeningMoves(seed, moves), ...moves]
  sortAndNumber(trade.stockMoves, 'mov')
  for (const [index, product] of trade.products.entries()) {
    const held = stockOf(trade, product)
    const scarce = index < BEST_SELLER_NAMES.length ? index % 6 === 1 : index % 45 === 0
    if (!held || (!scarce && index % 10 === 9)) continue
    product.minimum = scarce ? Math.ceil((held * 1.3) / 10) * 10 : Math.max(1, Math.floor(held / 10) * 5)
  }
}
