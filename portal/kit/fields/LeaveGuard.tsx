import { useEffect, useRef } from 'react'
import { type BlockerFunction, useBlocker } from 'react-router'
import { reportUnsavedText } from '#core/otherTabs.ts'
import { closeFunctionOfTopModal } from '../dialogs/openModals.ts'
import { activeLeaveChecks, confirmDiscard } from './useLeaveCheck.ts'

function leaveChecksFor({ currentLocation: from, nextLocation: to, historyAction }: Parameters<BlockerFunction>[0]) {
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
  const confirmLeave = useRef(async () => true)
  const blocker = useBlocker((navigation) => {
    const close = navigation.historyAction === 'POP' && closeFunctionOfTopModal()
    if (close) {
      // The router first reverts the navigation, which fires popstate. Only then may the dialog close, because some
      // dialogs change the URL when they close. The router cannot revert a step to a history entry that it did not
      // create, and leaves the page. Then the dialog is gone by the next popstate, and must not be closed again.
      addEventListener('popstate', () => closeFunctionOfTopModal() === close && close(), { once: true })
      confirmLeave.current = async () => false
      return true
    }
    const lost = leaveChecksFor(navigation)
    confirmLeave.current = () => confirmDiscard(lost)
    return lost.length > 0
  })
  useEffect(() => reportUnsavedText(() => activeLeaveChecks().length > 0), [])
  useEffect(() => {
    if (blocker.state !== 'blocked') return
    let isCurrent = true
    void confirmLeave.current().then((agreed) => isCurrent && (agreed ? blocker.proceed() : blocker.reset()))
    return () => {
      isCurrent = false
    }
  }, [blocker])
  return null
}
