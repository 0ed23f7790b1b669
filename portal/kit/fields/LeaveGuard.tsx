import { useEffect, useRef } from 'react'
import { type BlockerFunction, useBlocker } from 'react-router'
import { allAgree, guardingChecks } from './useLeaveCheck.ts'

function formsLostBy({ currentLocation: from, nextLocation: to, historyAction }: Parameters<BlockerFunction>[0]) {
  const staysOnPage = from.pathname === to.pathname
  // A screen that rewrites its own query (a filter, a parameter that it has used) stays where it is.
  if (staysOnPage && (from.search === to.search || historyAction === 'REPLACE')) return []
  return guardingChecks().filter(({ form }) => !(staysOnPage && form.lastsOnPage))
}

/** Holds a navigation back for every `useLeaveCheck`. The frame has the only one: the router heeds one blocker. */
export function LeaveGuard() {
  const lost = useRef<ReturnType<typeof formsLostBy>>([])
  const blocker = useBlocker((step) => {
    lost.current = formsLostBy(step)
    return lost.current.length > 0
  })
  useEffect(() => {
    if (blocker.state !== 'blocked') return
    let current = true
    void allAgree(lost.current).then((agreed) => current && (agreed ? blocker.proceed() : blocker.reset()))
    return () => {
      current = false
    }
  }, [blocker])
  return null
}
