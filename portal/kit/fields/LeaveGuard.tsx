import { useEffect } from 'react'
import { type BlockerFunction, useBlocker } from 'react-router'
import { allAgree, guardingChecks } from './useLeaveCheck.ts'

const losesChanges: BlockerFunction = ({ currentLocation: from, nextLocation: to, historyAction }) => {
  // A screen that rewrites its own query (a filter, a parameter that it has used) stays where it is.
  const staysOnPage = from.pathname === to.pathname
  const stays = staysOnPage && (from.search === to.search || historyAction === 'REPLACE')
  return !stays && guardingChecks().some(({ form }) => !(staysOnPage && form.lastsOnPage))
}

/** Holds a navigation back for every `useLeaveCheck`. The frame has the only one: the router heeds one blocker. */
export function LeaveGuard() {
  const blocker = useBlocker(losesChanges)
  useEffect(() => {
    if (blocker.state !== 'blocked') return
    let current = true
    void allAgree().then((agreed) => current && (agreed ? blocker.proceed() : blocker.reset()))
    return () => {
      current = false
    }
  }, [blocker])
  return null
}
