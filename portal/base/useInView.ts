import { useEffect, useState } from 'react'
import { nearViewportOptions } from './nearViewportOptions.ts'

/** Returns a `ref` and whether its element has ever been within `margin` pixels of the visible area. */
export function useInView(margin = 240) {
  const [element, ref] = useState<Element | null>(null)
  const [hasBeenVisible, setHasBeenVisible] = useState(typeof IntersectionObserver === 'undefined')
  useEffect(() => {
    if (!element || hasBeenVisible) return
    const observer = new IntersectionObserver(
      (entries) => setHasBeenVisible(entries.some((entry) => entry.isIntersecting)),
      nearViewportOptions(element, margin),
    )
    observer.observe(element)
    return () => observer.disconnect()
  }, [element, hasBeenVisible, margin])
  return [ref, hasBeenVisible] as const
}
