import { useState } from 'react'
import type { PaymentOrder } from '../records.ts'

export const goesToBank = ({ estado, medio }: PaymentOrder) =>
  medio === 'transferencia' && (estado === 'aprobada' || estado === 'pagada')

/** The transfers for one bank file, in the order in which they were ticked. `orders` is the whole list, unsearched. */
export function useBatchSelection(orders: PaymentOrder[] = []) {
  const [ticked, replace] = useState<string[]>([])
  // An order that is annulled after it was ticked must not reach the bank.
  const eligible = new Set(orders.filter(goesToBank).map(({ id }) => id))
  const ids = ticked.filter((id) => eligible.has(id))
  const tick = (id: string, on: boolean) => replace(on ? [...ids, id] : ids.filter((other) => other !== id))
  const paid = new Set(orders.filter(({ estado }) => estado === 'pagada').map(({ id }) => id))
  const unpaid = ids.filter((id) => !paid.has(id))
  const currencies = new Map(orders.map(({ id, moneda }) => [id, moneda]))
  const [most = []] = [...Map.groupBy(ids, (id) => currencies.get(id)).values()].sort(
    (one, other) => other.length - one.length,
  )
  return {
    ids,
    /** Some people mark an order paid before its file goes out; for the others it would be a second transfer. */
    paidCount: ids.length - unpaid.length,
    /** A bank file has one currency: that of most orders stays. */
    foreignCount: ids.length - most.length,
    tick,
    replace,
    dropPaid: () => replace(unpaid),
    dropForeign: () => replace(most),
    clear: () => replace([]),
  }
}

export type BatchSelection = ReturnType<typeof useBatchSelection>
