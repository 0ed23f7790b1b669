import { useEffect, useRef, useState } from 'react'
import { nearViewportOptions } from '#base/nearViewportOptions.ts'

/**
 * Returns whether a part of a long list is near the viewport, and its height when it last came near or moved away (0
 * until then).
 */
export function useNearViewport<Box extends Element>(always: boolean) {
  const box = useRef<Box>(null)
  const [latest, setLatest] = useState({ near: always, height: 0 })

  useEffect(() => {
    if (always || !box.current) return
    const observer = new IntersectionObserver(
      (entries) => {
        const { isIntersecting: near = false, boundingClientRect } = entries.at(-1) ?? {}
        setLatest((before) => (before.near === near ? before : { near, height: boundingClientRect?.height ?? 0 }))
      },
      nearViewportOptions(box.current, 600),
    )
    observer.observe(box.current)
    return () => observer.disconnect()
  }, [always])

  return { box, near: always || latest.near, height: latest.height }
}
