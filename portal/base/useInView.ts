import { useEffect, useState } from 'react'

/** True from the moment the element comes within `margin` of the viewport. */
export function useInView(margin = '240px') {
  const [element, ref] = useState<Element | null>(null)
  const [seen, setSeen] = useState(typeof IntersectionObserver === 'undefined')
  useEffect(() => {
    if (!element || seen) return
    // The root's margin alone does not reach into a scrolling box, such as the transcript.
    const margins = { rootMargin: margin, scrollMargin: margin }
    const observer = new IntersectionObserver(
      (reports) => setSeen(reports.some((each) => each.isIntersecting)),
      margins,
    )
    observer.observe(element)
    return () => observer.disconnect()
  }, [element, seen, margin])
  return [ref, seen] as const
}
