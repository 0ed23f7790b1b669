import { useEffect } from 'react'

const HEIGHT = '--app-viewport-height'
const TOP = '--app-viewport-top'

/** Lets the frame shrink above a telephone's keyboard. A pinch zoom shrinks the viewport too, and must not. */
export function useViewportVariables() {
  useEffect(() => {
    const viewport = window.visualViewport
    if (!viewport) return
    const { style } = document.documentElement
    const forget = () => {
      style.removeProperty(HEIGHT)
      style.removeProperty(TOP)
    }
    const measure = () => {
      if (viewport.scale !== 1) return forget()
      const shrinks = viewport.height < Number.parseFloat(style.getPropertyValue(HEIGHT))
      style.setProperty(HEIGHT, `${viewport.height}px`)
      style.setProperty(TOP, `${viewport.offsetTop}px`)
      // The browser looked for the field that is typed into before the frame shrank, and may have left it under its foot.
      // Not where a window is resized or enlarged: its reader may be far from the field.
      const { activeElement } = document
      if (shrinks && matchMedia('(pointer: coarse)').matches && activeElement?.matches('input, textarea'))
        activeElement.scrollIntoView({ block: 'nearest' })
    }
    measure()
    viewport.addEventListener('resize', measure)
    viewport.addEventListener('scroll', measure)
    return () => {
      viewport.removeEventListener('resize', measure)
      viewport.removeEventListener('scroll', measure)
      forget()
    }
  }, [])
}
