import { type PointerEvent, useEffect, useRef, useState } from 'react'

const DELAY_MS = 150

/** Opens a popover while the pointer is over its button. Spread `hover` on the button and on the popover. */
export function useOpenOnHover() {
  const [open, setOpen] = useState(false)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const inside = useRef(false)
  useEffect(() => () => clearTimeout(timer.current), [])

  const createPointerHandler = (isInside: boolean) => (event: PointerEvent) => {
    // A tap also fires a leave event, which would close the popover that the tap opens.
    if (event.pointerType === 'touch' || inside.current === isInside) return
    inside.current = isInside
    clearTimeout(timer.current)
    timer.current = setTimeout(() => setOpen(isInside), DELAY_MS)
  }

  // Use `onPointerMove` instead of `onPointerEnter`, because the button may slide under a pointer that does not move.
  return {
    open,
    setOpen,
    hover: { onPointerMove: createPointerHandler(true), onPointerLeave: createPointerHandler(false) },
  }
}
