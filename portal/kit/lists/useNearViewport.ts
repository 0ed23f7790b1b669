import { useEffect, useRef, useState } from 'react'
import { nearViewportOptions } from '#base/nearViewportOptions.ts'

/**
 * Returns whether a part of a long list is near the viewport. `height` is the height of this part when `near` last
 * changed, or 0 if it never did.
 */
export function useNearViewport<Box extends Element>(alwaysNear: boolean) {
  const box = useRef<Box>(null)
  const [latest, setLatest] = useState({ near: alwaysNear, height: 0 })

  useEffect(() => {
    const element = box.current
    if (alwaysNear || !element) return
    const observer = new IntersectionObserver(
      (entries) => {
        const { isIntersecting = false, boundingClientRect } = entries.at(-1) ?? {}
        // Also keep the rows in which the user's text selection starts and ends. If they were removed, the browser
        // would select other rows.
        const { anchorNode = null, focusNode = null } = getSelection() ?? {}
        const near = isIntersecting || element.contains(anchorNode) || element.contains(focusNode)
        setLatest((before) => (before.near === near ? before : { near, height: boundingClientRect?.height ?? 0 }))
      },
      nearViewportOptions(element, 600),
    )
    observer.observe(element)
    return () => observer.disconnect()
  }, [alwaysNear])

  return { box, near: alwaysNear || latest.near, height: latest.height }
}
