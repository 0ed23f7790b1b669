import { useEffect, useState } from 'react'
import { nearViewport } from './nearViewport.ts'

/** Returns a `ref` and whether its element has ever been within `margin` pixels of the visible area. */
export function useInView(margin = 240) {
  const [element, ref] = useState<Element | null>(null)
  const [seen, setSeen] = useState(typeof IntersectionObserver === 'undefined')
  useEffect(() => {
    if (!element || seen) return
    const observer = new IntersectionObserver(
      (reports) => setSeen(reports.some((each) => each.isIntersecting)),
      nearViewport(element, margin),
    )
    observer.observe(element)
    return () => observer.disconnect()
  }, [element, seen, margin])
  return [ref, seen] as const
}
