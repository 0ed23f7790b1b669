import { type FocusEvent, type MouseEvent, type RefObject, useEffect, useRef, useState } from 'react'

const INTERACTIVE = 'textarea, button:enabled, li, [role=alert], [role=status]'

/**
 * Whether the composer is in use: from when the field gets the focus until the focus leaves the composer and its menus.
 * While a mouse button or finger is down, the value does not change, so that the pressed control does not move.
 */
export function useIsComposerInUse(field: RefObject<HTMLTextAreaElement | null>) {
  const [inUse, setInUse] = useState(false)
  const next = useRef(false)
  const pressed = useRef(false)

  const updateInUse = () => setTimeout(() => !pressed.current && setInUse(next.current))
  useEffect(() => {
    const trackPointer = ({ type }: PointerEvent) => {
      pressed.current = type === 'pointerdown'
      if (!pressed.current) updateInUse()
    }
    const events = ['pointerdown', 'pointerup', 'pointercancel'] as const
    for (const event of events) addEventListener(event, trackPointer, true)
    return () => {
      for (const event of events) removeEventListener(event, trackPointer, true)
    }
  }, [])

  const usageHandlers = {
    onFocus({ target }: FocusEvent) {
      next.current = inUse || target === field.current
      updateInUse()
    },
    onBlur({ target }: FocusEvent) {
      // If the target is still the active element, only the window has lost the focus.
      if (target !== document.activeElement) next.current = false
      updateInUse()
    },
    /** Moves the focus to the field for a click anywhere on the card, also on its margins. */
    onMouseDown(event: MouseEvent) {
      const { target, currentTarget } = event
      if (!(target instanceof Element && currentTarget.contains(target)) || target.closest(INTERACTIVE)) return
      event.preventDefault()
      field.current?.focus()
    },
  }
  return { inUse, usageHandlers }
}
