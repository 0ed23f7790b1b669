import { formatNumber } from '#locale/formatNumbers.ts'
import { rejectRequest } from '../../../demo.ts'
import type { Company } from '../../company.ts'
import { sumOf } from '../../sums.ts'
import { roundQuantity, stockOf } from '../calculations.ts'
import { nextId } from '../newRecords.ts'
import type { StockMove, Warehouse } from '../records.ts'
import type { Trade } from '../trade.ts'
import { requireValidAmounts, requireValidQuantity } from './validation.ts'

/** Whether each kind adds or removes stock. An adjustment (0) can do both. */
const SIGNS = { entrada: 1, transferencia_entrada: 1, salida: -1, transferencia_salida: -1, ajuste: 0 }

/** Returns the main warehouse, and creates it if the organization has none. */
export function ensureMainWarehouse({ warehouses }: Trade): Warehouse {
  const found = warehouses.find(({ main }) => main)
  if (found) return found
  const made = {
    id: nextId('dep', warehouses),
    code: 'PRINCIPAL',
    name: 'Depósito principal',
    address: '',
    main: true,
    active: true,
  }
  warehouses.push(made)
  return made
}

/** A stock move to apply. If `costCents` is omitted, the product's own cost is used. */
type NewMove = Pick<StockMove, 'product' | 'warehouse' | 'kind' | 'quantity'> &
  Partial<Pick<StockMove, 'costCents' | 'reference' | 'notes' | 'actor'>>

/** Applies all of the moves or none. Rejects them if a warehouse would have less than 0 of a product. */
export function moveStock({ trade, demo }: Company, moves: NewMove[]): StockMove[] {
  for (const { product, warehouse, kind, quantity, costCents } of moves) {
    if (!Object.hasOwn(SIGNS, kind)) rejectRequest(400, 'Elegí el tipo de movimiento.')
    requireValidQuantity(SIGNS[kind] ? SIGNS[kind] * quantity : Math.abs(quantity))
    requireValidAmounts(costCents ?? 0)
    if (product.kind === 'service') rejectRequest(400, `${product.name} es un servicio y no lleva stock.`)
    if (!warehouse.active) rejectRequest(409, `${warehouse.name} no está activo.`)
  }
  for (const { product, warehouse } of moves) {
    const held = stockOf(trade, product, warehouse)
    const change = sumOf(moves, (move) =>
      move.product === product && move.warehouse === warehouse ? move.quantity : 0,
    )
    if (roundQuantity(held + change) < 0) {
      rejectRequest(
        409,
        `No alcanza el stock de ${product.name} en ${warehouse.name}: hay ${formatNumber(held, 3)} y hacen falta ${formatNumber(-change, 3)}.`,
      )
    }
  }
  return moves.map(({ product, costCents = product.costCents, reference = '', notes = '', actor = '', ...rest }) => {
    const move = {
      ...rest,
      id: nextId('mov', trade.stockMoves),
      date: demo.today(),
      product,
      costCents,
      reference,
      notes,
      actor,
    }
    trade.stockMoves.push(move)
    return move
  })
}
