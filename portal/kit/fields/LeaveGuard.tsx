import { useEffect, useRef } from 'react'
import { type BlockerFunction, useBlocker } from 'react-router'
import { answerOtherTabs } from '#core/otherTabs.ts'
import { topModal } from '../dialogs/openModals.ts'
import { guardingChecks, mayDrop } from './useLeaveCheck.ts'

function formsLostBy({ currentLocation: from, nextLocation: to, historyAction }: Parameters<BlockerFunction>[0]) {
  const staysOnPage = from.pathname === to.pathname
  // A screen that rewrites its own query (a filter, a parameter that it has used) stays where it is.
  if (staysOnPage && (from.search === to.search || historyAction === 'REPLACE')) return []
  return guardingChecks().filter(({ form }) => !(staysOnPage && form.lastsOnPage))
}

/**
 * Holds a navigation back for every `useLeaveCheck`, and the browser's way back for an open dialog, which it closes.
 * The frame has the only one: the router heeds one blocker.
 */
export function LeaveGuard() {
  const mayLeave = useRef(async () => true)
  const blocker = useBlocker((step) => {
    const close = step.historyAction === 'POP' && topModal()
    if (close) {
      // The router first goes forward again. A dialog that rewrites the address as it closes must find its own there.
      // Where it cannot, the page is left after all, and no later step may close a dialog that is gone.
      addEventListener('popstate', () => topModal() === close && close(), { once: true })
      mayLeave.current = async () => false
      return true
    }
    const lost = formsLostBy(step)
    mayLeave.current = () => mayDrop(lost)
    return lost.length > 0
  })
  useEffect(() => answerOtherTabs(() => guardingChecks().length > 0), [])
  useEffect(() => {
    if (blocker.state !== 'blocked') return
    let current = true
    void mayLeave.current().then((agreed) => current && (agreed ? blocker.proceed() : blocker.reset()))
    return () => {
      current = false
    }
  }, [blocker])
  return null
}
