import { useEffect, useRef } from 'react'
import { type BlockerFunction, useBlocker } from 'react-router'
import { respondToUnsavedTextChecks } from '#core/otherTabs.ts'
import { getTopModalCloser } from '../dialogs/openModals.ts'
import { activeLeaveChecks, confirmDiscardingForms } from './useLeaveCheck.ts'

function leaveChecksFor({ currentLocation: from, nextLocation: to, historyAction }: Parameters<BlockerFunction>[0]) {
  const staysOnPage = from.pathname === to.pathname
  // A new filter only replaces the query in the URL. The page and its forms stay.
  if (staysOnPage && (from.search === to.search || historyAction === 'REPLACE')) return []
  return activeLeaveChecks().filter(({ form }) => !(staysOnPage && form.keptAcrossViews))
}

/**
 * If a form has unsaved changes, blocks navigation until the user agrees to lose them. If a dialog is open, the back
 * button only closes the dialog. Render this only once, because the router supports a single blocker.
 */
export function LeaveGuard() {
  const confirmLeave = useRef(async () => true)
  const blocker = useBlocker((navigation) => {
    const close = navigation.historyAction === 'POP' && getTopModalCloser()
    if (close) {
      // Some dialogs change the URL when they close. So close the dialog only after the router has undone the back
      // step, at `popstate`. If the router could not undo it, the page has changed and the dialog may already be
      // closed.
      addEventListener('popstate', () => getTopModalCloser() === close && close(), { once: true })
      confirmLeave.current = async () => false
      return true
    }
    const lost = leaveChecksFor(navigation)
    confirmLeave.current = () => confirmDiscardingForms(lost)
    return lost.length > 0
  })
  useEffect(() => respondToUnsavedTextChecks(() => activeLeaveChecks().length > 0), [])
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
