import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import { localStore, sessionStore } from '#base/storage.ts'
import { type Store, useStore } from '#base/store.ts'
import { shiftsQuery } from './queries.ts'
import { type CashShift, isOpen } from './records.ts'
import type { Ticket } from './selling/ticket.ts'

const KEPT = 'brivok.pos.turno'

/**
 * The shift in which this till sells, until that is closed: colleagues have theirs open beside it. With goods on the
 * ticket it outlasts even that, or what is scanned while somebody closes it would be lost unseen, or sold in another's.
 */
export function useOwnShift(shifts: CashShift[] = [], ticket: Store<Ticket>) {
  const cache = useQueryClient()
  // Two tabs may be two tills. A new one goes on where this browser sold last.
  const [id, setId] = useState(() => sessionStore.get(KEPT))
  const find = (one: string | null) => shifts.find((shift) => shift.id === one)
  const own = find(id)
  const outlasts = useStore(ticket, ({ lines }) => Boolean(own && !isOpen(own) && lines.length))
  const shift = outlasts ? own : [own, find(localStore.get(KEPT)), ...shifts].find((one) => one && isOpen(one))
  if (shift && shift.id !== id) setId(shift.id)

  useEffect(() => {
    if (!id) return
    sessionStore.set(KEPT, id)
    localStore.set(KEPT, id)
  }, [id])

  return {
    shift,
    /** Also into one that was just opened, and that the list does not hold yet. */
    enter(next: CashShift) {
      cache.setQueryData(shiftsQuery.queryKey, (listed = []) =>
        listed.some(({ id }) => id === next.id) ? listed : [next, ...listed],
      )
      setId(next.id)
    },
  }
}
