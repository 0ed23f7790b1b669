import { useEffect, useEffectEvent } from 'react'

/** Spaces stay with the page, which they scroll. A dead key begins an accented letter. */
function writes(event: KeyboardEvent) {
  const key = event.key === 'Dead' ? '´' : event.key
  const isShortcut = (event.ctrlKey || event.metaKey || event.altKey) && !event.getModifierState('AltGraph')
  return isShortcut ? !event.altKey && key.toLowerCase() === 'v' : key.length === 1 && key !== ' '
}

/** What is typed or pasted while nothing has the focus is meant for the message: `lead` takes the focus there first. */
export function useStrayKeys(active: boolean, lead: () => void) {
  const onKeyDown = useEffectEvent((event: KeyboardEvent) => {
    if (!event.defaultPrevented && document.activeElement === document.body && writes(event)) lead()
  })
  useEffect(() => {
    if (!active) return
    const listening = new AbortController()
    document.addEventListener('keydown', onKeyDown, listening)
    return () => listening.abort()
  }, [active])
}
