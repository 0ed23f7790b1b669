import { useEffect, useRef, useState } from 'react'
import { useIsPrinting } from '#kit/table/useLongTable.ts'

const [FIRST, STEP, AHEAD] = [8, 20, 3]

/**
 * Of a long list, as much as the user has got to, and at least `needed`. Hundreds of cards drawn at once would
 * hold up every key of a search. `list` goes on the element whose children they are.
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
      // A held Tab outruns the observer, and would leave the list with most of it unseen.
      item.addEventListener('focusin', drawMore)
    }
    return () => {
      observer.disconnect()
      for (const item of lastOnes) item.removeEventListener('focusin', drawMore)
    }
  }, [items, reach])

  return { list, reached: printing ? items : items.slice(0, reach) }
}
