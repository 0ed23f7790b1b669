import { useEffect, useState } from 'react'
import { nearTheEye } from './nearTheEye.ts'

/** True from the moment the element comes within `margin` pixels of the eye. */
export function useInView(margin = 240) {
  const [element, ref] = useState<Element | null>(null)
  const [seen, setSeen] = useState(typeof IntersectionObserver === 'undefined')
  useEffect(() => {
    if (!element || seen) return
    const observer = new IntersectionObserver(
      (reports) => setSeen(reports.some((each) => each.isIntersecting)),
      nearTheEye(element, margin),
    )
    observer.observe(element)
    return () => observer.disconnect()
  }, [element, seen, margin])
  return [ref, seen] as const
}
