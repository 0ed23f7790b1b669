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
    const element = box.current
    if (always || !element) return
    const observer = new IntersectionObserver(
      (entries) => {
        const { isIntersecting = false, boundingClientRect } = entries.at(-1) ?? {}
        // Keep the rows in which the user's selection starts and ends. Otherwise, other rows would be selected.
        const { anchorNode = null, focusNode = null } = getSelection() ?? {}
        const near = isIntersecting || element.contains(anchorNode) || element.contains(focusNode)
        setLatest((before) => (before.near === near ? before : { near, height: boundingClientRect?.height ?? 0 }))
      },
      nearViewportOptions(element, 600),
    )
    observer.observe(element)
    return () => observer.disconnect()
  }, [always])

  return { box, near: always || latest.near, height: latest.height }
}
