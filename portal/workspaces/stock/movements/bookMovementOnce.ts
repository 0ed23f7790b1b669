import { addRowOnce, type Snapshot } from '#core/api/concurrentChanges.ts'
import { inventoryApi } from '../../shared/inventory/inventoryApi.ts'
import type { StockMovement } from '../../shared/inventory/records.ts'
import { LATEST_MOVEMENTS } from '../queries.ts'

type Booking = { productId: string; cantidad: number | null }

/**
 * Books a stock movement by calling `send`. Throws first if there is a similar new movement that the user has not seen.
 */
export const bookMovementOnce = <Reply>(
  tipo: StockMovement['tipo'],
  { productId, cantidad }: Booking,
  snapshot: Snapshot<string[]>,
  send: () => Promise<Reply>,
) =>
  addRowOnce(
    () => inventoryApi.movimientos({ limite: LATEST_MOVEMENTS }),
    (booked) =>
      booked.tipo === tipo &&
      booked.productId === productId &&
      // Compare the quantities without their signs, because the sign of a booked quantity also depends on the type of
      // movement.
      Math.abs(booked.cantidad) === Math.abs(cantidad ?? 0),
    snapshot,
    send,
  )
