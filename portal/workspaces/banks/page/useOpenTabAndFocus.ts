import { useEffect, useRef, useState } from 'react'

/**
 * Opens a tab from a link inside another tab. The link disappears, so this scrolls to the tabs and focuses the opened
 * tab.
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
