import { useEffect, useRef } from 'react'
import { type BlockerFunction, useBlocker } from 'react-router'
import { reportUnsavedText } from '#core/otherTabs.ts'
import { topModal } from '../dialogs/openModals.ts'
import { activeLeaveChecks, confirmDiscard } from './useLeaveCheck.ts'

function formsLostBy({ currentLocation: from, nextLocation: to, historyAction }: Parameters<BlockerFunction>[0]) {
  const staysOnPage = from.pathname === to.pathname
  // A page that replaces its own query (to set a filter or remove a parameter) is not left.
  if (staysOnPage && (from.search === to.search || historyAction === 'REPLACE')) return []
  return activeLeaveChecks().filter(({ form }) => !(staysOnPage && form.keptAcrossViews))
}

/**
 * Blocks navigation while a `useLeaveCheck` reports unsaved changes, until the user agrees to lose them. If a dialog is
 * open, the back button only closes the dialog. The router supports a single blocker, so only the frame renders this.
 */
export function LeaveGuard() {
  const mayLeave = useRef(async () => true)
  const blocker = useBlocker((step) => {
    const close = step.historyAction === 'POP' && topModal()
    if (close) {
      // The router first reverts the navigation, which fires popstate. Only then may the dialog close, because some
      // dialogs change the URL when they close. If the router cannot revert it, the page is left after all: the check
      // of `topModal` then keeps a later popstate from closing a dialog that is gone.
      addEventListener('popstate', () => topModal() === close && close(), { once: true })
      mayLeave.current = async () => false
      return true
    }
    const lost = formsLostBy(step)
    mayLeave.current = () => confirmDiscard(lost)
    return lost.length > 0
  })
  useEffect(() => reportUnsavedText(() => activeLeaveChecks().length > 0), [])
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
