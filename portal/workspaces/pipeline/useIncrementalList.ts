import { useEffect, useRef, useState } from 'react'
import { useIsPrinting } from '#kit/table/useTableVirtualization.ts'

const [INITIAL_COUNT, ADDED_COUNT, WATCHED_COUNT] = [8, 20, 3]

/**
 * Returns the items that the user has scrolled to, but at least `minCount`. Rendering all cards of a long list would
 * delay every key press in the search box. Pass `list` as `ref` to the element that contains the items.
 */
export function useIncrementalList<Item>(items: readonly Item[], minCount = 0) {
  const list = useRef<HTMLUListElement>(null)
  const [renderedCount, setRenderedCount] = useState(INITIAL_COUNT)
  if (minCount > renderedCount) setRenderedCount(minCount)
  const printing = useIsPrinting()

  useEffect(() => {
    if (items.length <= renderedCount) return
    const renderMore = () => setRenderedCount(renderedCount + ADDED_COUNT)
    const observer = new IntersectionObserver((entries) => {
      if (entries.some(({ isIntersecting }) => isIntersecting)) renderMore()
    })
    const lastItems = [...(list.current?.children ?? [])].slice(-WATCHED_COUNT)
    for (const item of lastItems) {
      observer.observe(item)
      // If the user holds the Tab key, the observer reacts too late, and the focus would leave the list. Render more
      // items as soon as one of the last items has the focus.
      item.addEventListener('focusin', renderMore)
    }
    return () => {
      observer.disconnect()
      for (const item of lastItems) item.removeEventListener('focusin', renderMore)
    }
  }, [items, renderedCount])

  return { list, renderedItems: printing ? items : items.slice(0, renderedCount) }
}
