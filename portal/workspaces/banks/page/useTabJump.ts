import { useEffect, useRef, useState } from 'react'

/** A link far down one tab opens another and is gone: the eye and the keyboard go on from the tab that it opened. */
export function useTabJump<Tab extends string>(idBase: string, setTab: (tab: Tab) => void) {
  const start = useRef<HTMLDivElement>(null)
  const [jump, setJump] = useState<{ to: Tab }>()
  useEffect(() => {
    if (!jump) return
    start.current?.scrollIntoView({ block: 'nearest' })
    document.getElementById(`${idBase}-tab-${jump.to}`)?.focus({ preventScroll: true })
  }, [idBase, jump])

  function jumpTo(to: Tab) {
    setTab(to)
    setJump({ to })
  }
  return { start, jumpTo }
}
