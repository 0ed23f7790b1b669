import { useLayoutEffect, useState } from 'react'

/** Returns a `ref` and the size of its element in whole pixels, which is 0 until it has been measured. */
export function useElementSize() {
  const [element, ref] = useState<HTMLElement | null>(null)
  const [width, setWidth] = useState(0)
  const [height, setHeight] = useState(0)
  useLayoutEffect(() => {
    if (!element) return
    function measure(target: HTMLElement) {
      setWidth(target.clientWidth)
      setHeight(target.clientHeight)
    }
    measure(element)
    const observer = new ResizeObserver(() => measure(element))
    observer.observe(element)
    return () => observer.disconnect()
  }, [element])
  return [ref, { width, height }] as const
}

export function useElementWidth() {
  const [ref, { width }] = useElementSize()
  return [ref, width] as const
}
