import { useEffect, useState } from 'react'
import { createStore, type Store, useStore } from '#base/store.ts'
import { useLeaveCheck } from '#kit/fields/useLeaveCheck.ts'
import { sessionEndStore } from '#kit/topbar/sessionEnd.ts'
import { discardRecovery, findRecoveries, useSaveTextForRecovery } from '#kit/unsaved/recovery.ts'
import { isRecordList } from '../../shared/validateResponse.ts'
import { BLANK_TICKET, type Ticket } from './ticket.ts'

const RECOVERY_ID = 'mostrador:ticket'

function recoverTicket(): Ticket {
  const kept = findRecoveries(RECOVERY_ID)[0]?.record as Ticket | undefined
  return kept && isRecordList(kept.lines) && isRecordList(kept.payments) ? { ...BLANK_TICKET, ...kept } : BLANK_TICKET
}

/**
 * Returns the page's ticket. A rejected charge or the end of the shift does not clear it, and after a lost session it
 * is restored.
 */
export function useTicket() {
  const [ticket] = useState(() => createStore(recoverTicket()))
  useEffect(() => discardRecovery(RECOVERY_ID), [])
  useSaveTextForRecovery(RECOVERY_ID, () => {
    const { charge, ...unpaid } = ticket.get()
    // Save the ticket only at the end of the session, because before a reload the user has already agreed to lose it.
    // Never save a ticket that may have been charged, because it could be charged twice.
    return sessionEndStore.get() && unpaid.lines.length && !charge ? unpaid : undefined
  })
  return ticket
}

/**
 * Asks for confirmation before the user leaves an unpaid ticket. It is a separate component, so that the first product
 * does not re-render the whole page.
 */
export function TicketLeaveCheck({ ticket, busy }: { ticket: Store<Ticket>; busy: boolean }) {
  useLeaveCheck({
    changed: useStore(ticket, ({ lines }) => lines.length > 0),
    busy,
    title: 'Hay un ticket sin cobrar',
    message: 'Si salís del punto de venta, se pierden los productos que cargaste.',
    confirm: 'Salir y descartar',
  })
  return null
}
