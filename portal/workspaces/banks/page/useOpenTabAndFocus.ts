import { useEffect, useRef, useState } from 'react'

/**
 * Opens another tab from a link inside the current one. The link disappears, so the page scrolls to the tabs and focus
 * moves to the opened one.
 */
export function useOpenTabAndFocus<Tab extends string>(idBase: string, setTab: (tab: Tab) => void) {
  const tabsStart = useRef<HTMLDivElement>(null)
  const [jump, setJump] = useState<{ to: Tab }>()
  useEffect(() => {
    if (!jump) return
    tabsStart.current?.scrollIntoView({ block: 'nearest' })
    document.getElementById(`${idBase}-tab-${jump.to}`)?.focus({ preventScroll: true })
  }, [idBase, jump])

  function openTabAndFocus(to: Tab) {
    setTab(to)
    setJump({ to })
  }
  return { tabsStart, openTabAndFocus }
}
