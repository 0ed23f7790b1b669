import { type FocusEvent, type MouseEvent, type RefObject, useEffect, useRef, useState } from 'react'

const ACTS_ITSELF = 'textarea, button:enabled, li, [role=alert], [role=status]'

/**
 * From when the field takes the focus until the focus has left the composer and its menus. It changes only between two
 * clicks: what the pointer has pressed would otherwise move away from under it.
 */
export function useInUse(field: RefObject<HTMLTextAreaElement | null>) {
  const [inUse, setInUse] = useState(false)
  const next = useRef(false)
  const pressed = useRef(false)

  const settle = () => setTimeout(() => !pressed.current && setInUse(next.current))
  useEffect(() => {
    const follow = ({ type }: PointerEvent) => {
      pressed.current = type === 'pointerdown'
      if (!pressed.current) settle()
    }
    const events = ['pointerdown', 'pointerup', 'pointercancel'] as const
    for (const event of events) addEventListener(event, follow, true)
    return () => {
      for (const event of events) removeEventListener(event, follow, true)
    }
  }, [])

  const watchUse = {
    onFocus({ target }: FocusEvent) {
      next.current = inUse || target === field.current
      settle()
    },
    onBlur({ target }: FocusEvent) {
      // Otherwise it is the window that has lost the focus.
      if (target !== document.activeElement) next.current = false
      settle()
    },
    /** The whole card is the field's: also its margins, where a press would take the focus away. */
    onMouseDown(event: MouseEvent) {
      const { target, currentTarget } = event
      if (!(target instanceof Element && currentTarget.contains(target)) || target.closest(ACTS_ITSELF)) return
      event.preventDefault()
      field.current?.focus()
    },
  }
  return { inUse, watchUse }
}
