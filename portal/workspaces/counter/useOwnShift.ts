import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import { localStore, sessionStore } from '#base/storage.ts'
import { type Store, useStore } from '#base/store.ts'
import { shiftsQuery } from './queries.ts'
import { type CashShift, isOpen, tillName } from './records.ts'
import type { Ticket } from './selling/ticket.ts'

/** Two tabs may be two tills. A new one goes on where this browser sold last. */
function useStoredId(key: string) {
  const [id, setId] = useState(() => sessionStore.get(key) ?? localStore.get(key))
  useEffect(() => {
    if (!id) return
    sessionStore.set(key, id)
    localStore.set(key, id)
  }, [key, id])
  return [id, setId] as const
}

/** Two tills may bear one name, each with its shift: the colleague's had begun before ours ended. */
const isNextShiftOfTill = (last: CashShift | undefined, one: CashShift) =>
  last && tillName(one) === tillName(last) && Date.parse(one.abiertoAt) >= Date.parse(last.cerradoAt ?? '')

/**
 * The shift in which this till sells, until that is closed: colleagues have theirs open beside it. Then it follows only
 * into the next one of the same till, which another computer may have opened. With goods on the ticket the shift
 * outlasts its end, or what is scanned while somebody closes it would be lost unseen, or sold in another's.
 */
export function useOwnShift(shifts: CashShift[] = [], ticket: Store<Ticket>) {
  const cache = useQueryClient()
  const [id, setId] = useStoredId('brivok.pos.turno')
  const [lastId, setLastId] = useStoredId('brivok.pos.caja')
  const find = (wanted: string | null) => shifts.find((shift) => shift.id === wanted)
  const current = find(id)
  const last = find(lastId) ?? current
  const keepsClosedShift = useStore(ticket, ({ lines }) => Boolean(current && !isOpen(current) && lines.length))
  const next = shifts.find((one) => isOpen(one) && (!id || isNextShiftOfTill(last, one)))
  const shift = current && (isOpen(current) || keepsClosedShift) ? current : next

  function enterShift(own: CashShift) {
    setId(own.id)
    setLastId(own.id)
  }
  if (shift && shift !== current) enterShift(shift)

  return {
    shift,
    /** The last one of this till itself, also while it sells in a colleague's. */
    last,
    join: (colleagues: CashShift) => setId(colleagues.id),
    /** The list may not hold it yet. */
    enterNewShift(own: CashShift) {
      cache.setQueryData(shiftsQuery.queryKey, (listed = []) =>
        listed.some(({ id }) => id === own.id) ? listed : [own, ...listed],
      )
      enterShift(own)
    },
  }
}
