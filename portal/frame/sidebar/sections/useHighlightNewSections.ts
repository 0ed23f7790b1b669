/*
 * Compares the items with the keys seen so far, and marks and scrolls to the sections that are
 * new. A mark ends by timer or when the caller ends it.
 */
import { useCallback, useEffect, useRef, useState } from 'react'
import { preferredScrollBehavior } from '#base/useMediaQuery.ts'
import type { SidebarItem } from './sidebarItems.ts'

const HIGHLIGHT_MS = 10_000

function scrollToRow(key: string) {
  document
    .querySelector(`[data-section-row="${CSS.escape(key)}"]`)
    ?.scrollIntoView({ block: 'nearest', behavior: preferredScrollBehavior() })
}

/**
 * Highlights new sections for some seconds and scrolls to the last one. The sections of the first rendering are not
 * new.
 */
export function useHighlightNewSections(items: SidebarItem[]) {
  // Filled once, at the first rendering, and then changed in place, which causes no rendering.
  const [seen] = useState(() => new Set(items.map(({ key }) => key)))
  const [highlighted, setHighlighted] = useState<string[]>([])
  const timers = useRef<ReturnType<typeof setTimeout>[]>([])
  const endHighlight = useCallback((key: string) => setHighlighted((keys) => keys.filter((other) => other !== key)), [])

  useEffect(() => {
    const arrived = items.filter(({ key, kind }) => kind === 'section' && !seen.has(key)).map(({ key }) => key)
    const last = arrived.at(-1)
    if (!last) return
    for (const key of arrived) {
      // Without this, the next `items` array would start the highlight again.
      seen.add(key)
      timers.current.push(setTimeout(endHighlight, HIGHLIGHT_MS, key))
    }
    setHighlighted((keys) => [...keys, ...arrived])
    scrollToRow(last)
  }, [items, seen, endHighlight])

  // Stops the timers that are still running when the list is unmounted.
  useEffect(() => () => timers.current.forEach(clearTimeout), [])

  return { highlighted, endHighlight }
}
