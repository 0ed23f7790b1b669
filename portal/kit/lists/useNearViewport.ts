import { useEffect, useRef, useState } from 'react'
import { nearViewport } from '#base/nearViewport.ts'

/** Whether a part of a long list is near the eye, and how high it was when it last came or went: 0 before that. */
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
