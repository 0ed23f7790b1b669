import { daysBetween } from '#locale/calendar.ts'
import { stockOf } from '../calculations.ts'
import { BEST_SELLER_NAMES, bestSellersOf } from '../catalogue.ts'
import { subtractVat } from '../newRecords.ts'
import type { Product, StockMove, Warehouse } from '../records.ts'
import { formatVoucherNumber, isBilled, signOf } from '../vouchers.ts'
import { cyclicItem, fileByDate, type Seed } from './seed.ts'

const DAYS = 30

function move(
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

/** Returns what arrived with the orders, and the part that was moved to a shop and sold there. */
function arrivals({ trade, random, day }: Seed): StockMove[] {
  const bestSellers = new Set(bestSellersOf(trade))
  return trade.orders.flatMap(({ date, receivedOn, warehouse, number, lines }) => {
    const ago = daysBetween(receivedOn ?? date, day(0))
    if (ago >= DAYS) return []
    return lines.flatMap((line) => {
      const { product, received, unitCents } = line
      if (!product || !received) return []
      const moves: StockMove[] = [
        {
          ...move(day(ago), product, warehouse, 'entrada', received, `OC #${number}`),
          costCents: subtractVat(unitCents, line),
        },
      ]
      const shop = warehouse.main ? cyclicItem(trade.warehouses, random.between(1, 3)) : warehouse
      const sent = Math.ceil(received * (bestSellers.has(product) ? 0.3 : 0.8))
      if (ago >= 1 && shop !== warehouse) {
        moves.push(
          move(day(ago - 1), product, warehouse, 'transferencia_salida', -sent, `A ${shop.name}`),
          move(day(ago - 1), product, shop, 'transferencia_entrada', sent, `De ${warehouse.name}`),
        )
      }
      if (ago >= 6)
        moves.push(move(day(ago - 6), product, shop, 'salida', -Math.ceil(sent * 0.85), 'Ventas de la semana'))
      return moves
    })
  })
}

function deliveries({ trade, day }: Seed): StockMove[] {
  return trade.invoices
    .filter((invoice) => invoice.date > day(DAYS) && isBilled(invoice))
    .flatMap((invoice) => {
      const warehouse = cyclicItem(trade.warehouses, invoice.company === 'insumos' ? 0 : -1)
      const [kind, record] =
        signOf(invoice) > 0 ? (['salida', 'Remito'] as const) : (['entrada', 'Devolución'] as const)
      return invoice.lines.map(({ product, quantity }) =>
        move(
          invoice.date,
          product as Product,
          warehouse,
          kind,
          -signOf(invoice) * quantity,
          `${record} ${formatVoucherNumber(invoice)}`,
        ),
      )
    })
}

/** Returns an opening stock that keeps every warehouse from falling below 0. */
function openings({ trade, random, size, day }: Seed, moves: StockMove[]): StockMove[] {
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
        return quantity ? [move(day(DAYS), product, warehouse, 'entrada', quantity, 'Stock inicial')] : []
      }),
    )
}

export function seedStock(seed: Seed) {
  const { trade, day } = seed
  const breakages = [6, 30, 75].map((at, week) => ({
    ...move(
      day(3 + 7 * week),
      cyclicItem(trade.products, at),
      cyclicItem(trade.warehouses, 0),
      'ajuste',
      -1 - week,
      'Recuento',
    ),
    notes: 'Envases dañados',
  }))
  const moves = [...arrivals(seed), ...deliveries(seed), ...breakages]
  fileByDate(moves, 'mov')
  trade.stockMoves = [...openings(seed, moves), ...moves]
  fileByDate(trade.stockMoves, 'mov')
  for (const [at, product] of trade.products.entries()) {
    const held = stockOf(trade, product)
    const scarce = at < BEST_SELLER_NAMES.length ? at % 6 === 1 : at % 45 === 0
    if (!held || (!scarce && at % 10 === 9)) continue
    product.minimum = scarce ? Math.ceil((held * 1.3) / 10) * 10 : Math.max(1, Math.floor(held / 10) * 5)
  }
}
