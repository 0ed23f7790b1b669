import { useEffect, useRef, useState } from 'react'
import { useIsPrinting } from '#kit/table/useLongTable.ts'

const [FIRST, STEP, AHEAD] = [8, 20, 3]

/**
 * Returns the part of a long list that the user has scrolled to, but at least `needed` items. Rendering hundreds of
 * cards at once would delay every key press in the search box. Pass `list` as `ref` to the element that contains the
 * items.
 */
export function useReachedItems<Item>(items: readonly Item[], needed = 0) {
  const list = useRef<HTMLUListElement>(null)
  const [reach, setReach] = useState(FIRST)
  if (needed > reach) setReach(needed)
  const printing = useIsPrinting()

  useEffect(() => {
    if (items.length <= reach) return
    const drawMore = () => setReach(reach + STEP)
    const observer = new IntersectionObserver((entries) => {
      if (entries.some(({ isIntersecting }) => isIntersecting)) drawMore()
    })
    const lastOnes = [...(list.current?.children ?? [])].slice(-AHEAD)
    for (const item of lastOnes) {
      observer.observe(item)
      // If the user holds the Tab key, focus reaches the end before the observer reacts, and would leave the list too
      // early.
      item.addEventListener('focusin', drawMore)
    }
    return () => {
      observer.disconnect()
      for (const item of lastOnes) item.removeEventListener('focusin', drawMore)
    }
  }, [items, reach])

  return { list, reached: printing ? items : items.slice(0, reach) }
}
