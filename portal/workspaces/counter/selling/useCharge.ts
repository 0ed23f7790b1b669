import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { mayBeDone } from '#core/api/errors.ts'
import { centsToMoney } from '../../shared/figures.ts'
import type { Writes } from '../../shared/page/useWrites.ts'
import { posApi } from '../posApi.ts'
import type { NewSale, PosCartLine, PosSale } from '../records.ts'
import { findUnanswered, sameGoods, type Unanswered } from './ticket.ts'

const charged = ({ numero, totalCentavos, moneda }: PosSale) =>
  `Venta #${numero} cobrada por ${centsToMoney(totalCentavos, moneda)}. Stock descontado.`

/** Sends a sale. When its answer is lost and the shift's sales then show it, it counts as charged. */
export function useCharge(
  writes: Writes,
  sales: PosSale[] | undefined,
  onSold: (sale: PosSale, items: PosCartLine[]) => void,
) {
  const [unanswered, setUnanswered] = useState<Unanswered>()
  // The last ones may not be in the list yet: the next customer is charged while it is being read.
  const own = useRef(new Set<string>())

  function settle(sale: PosSale, items: PosCartLine[]) {
    setUnanswered(undefined)
    own.current.add(sale.id)
    onSold(sale, items)
    return sale
  }

  const found = unanswered && sales && findUnanswered(sales, unanswered)
  const adopt = useEffectEvent((sale: PosSale) => {
    settle(sale, sale.items)
    writes.tell(`${charged(sale)} La respuesta se perdió, pero quedó registrada: no la cobres de nuevo.`)
  })
  useEffect(() => {
    if (found) adopt(found)
  }, [found])

  async function send(sale: NewSale) {
    const { items, shiftId } = sale
    // The server may have finished the first attempt only after the list was read.
    const late =
      unanswered && sameGoods(items, unanswered.items) && findUnanswered(await posApi.ventas(shiftId), unanswered)
    if (late) return settle(late, items)
    setUnanswered(undefined)
    try {
      return settle(await posApi.registrarVenta(sale), items)
    } catch (error) {
      const earlier = new Set([...own.current, ...(sales ?? []).map(({ id }) => id)])
      if (mayBeDone(error) && sales) setUnanswered({ items, earlier })
      throw error
    }
  }

  return (sale: NewSale) => writes.run('sale', () => send(sale), charged, undefined, { looksFirst: true })
}
