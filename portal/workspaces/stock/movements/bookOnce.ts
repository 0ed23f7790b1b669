import { addRowOnce, type Snapshot } from '#core/api/concurrentChanges.ts'
import { inventoryApi } from '../../shared/inventory/inventoryApi.ts'
import type { StockMovement } from '../../shared/inventory/records.ts'
import { LATEST_MOVEMENTS } from '../queries.ts'

type Booking = { productId: string; cantidad: number | null }

/** Books a movement by calling `send`, but throws first if there is a similar one that the user has not seen. */
export const bookOnce = <Reply>(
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
      // The sign of a booked quantity also depends on the type.
      Math.abs(booked.cantidad) === Math.abs(cantidad ?? 0),
    snapshot,
    send,
  )
