import { useEffect, useRef, useState } from 'react'
import { nearViewport } from '#base/nearViewport.ts'

/**
 * Returns whether a part of a long list is near the viewport, and how high it was when that last changed (0 before).
 */
export function useNearViewport<Box extends Element>(always: boolean) {
  const box = useRef<Box>(null)
  const [seen, setSeen] = useState({ near: always, height: 0 })

  useEffect(() => {
    if (always || !box.current) return
    const observer = new IntersectionObserver(
      (reports) => {
        const { isIntersecting: near = false, boundingClientRect } = reports.at(-1) ?? {}
        setSeen((before) => (before.near === near ? before : { near, height: boundingClientRect?.height ?? 0 }))
      },
      nearViewport(box.current, 600),
    )
    observer.observe(box.current)
    return () => observer.disconnect()
  }, [always])

  return { box, near: always || seen.near, height: seen.height }
}
