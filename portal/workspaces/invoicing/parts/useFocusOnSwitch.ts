import { useEffect, useRef } from 'react'

/**
 * For the element round a place that shows one `view` or another (with `tabIndex={-1}`). Where the pressed button has gone
 * with the last view, the keyboard goes on in the next.
 */
export function useFocusOnSwitch(view: string) {
  const place = useRef<HTMLDivElement>(null)
  const left = useRef(view)
  useEffect(() => {
    if (left.current !== view && document.activeElement === document.body) place.current?.focus({ preventScroll: true })
    left.current = view
  }, [view])
  return place
}
