import { type PointerEvent, useEffect, useRef, useState } from 'react'

const DELAY_MS = 150

/** Spread `hover` on the button and on what it opens. */
export function useOpenOnHover() {
  const [open, setOpen] = useState(false)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const inside = useRef(false)
  useEffect(() => () => clearTimeout(timer.current), [])

  const pointerIs = (nowInside: boolean) => (event: PointerEvent) => {
    // A finger leaves as it taps, which would close what the tap opens.
    if (event.pointerType === 'touch' || inside.current === nowInside) return
    inside.current = nowInside
    clearTimeout(timer.current)
    timer.current = setTimeout(() => setOpen(nowInside), DELAY_MS)
  }

  // Only a pointer that moves has entered: the button may also slide under one that rests.
  return { open, setOpen, hover: { onPointerMove: pointerIs(true), onPointerLeave: pointerIs(false) } }
}
