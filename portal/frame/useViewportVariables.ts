import { useEffect } from 'react'

const HEIGHT = '--app-viewport-height'
const TOP = '--app-viewport-top'

/**
 * Makes the frame smaller while a phone's keyboard is open. A pinch zoom also shrinks the viewport, but must not shrink
 * the frame.
 */
export function useViewportVariables() {
  useEffect(() => {
    const viewport = window.visualViewport
    if (!viewport) return
    const { style } = document.documentElement
    const removeVariables = () => {
      style.removeProperty(HEIGHT)
      style.removeProperty(TOP)
    }
    const measure = () => {
      if (viewport.scale !== 1) return removeVariables()
      const shrinks = viewport.height < Number.parseFloat(style.getPropertyValue(HEIGHT))
      style.setProperty(HEIGHT, `${viewport.height}px`)
      style.setProperty(TOP, `${viewport.offsetTop}px`)
      // The browser has scrolled to the focused field before the frame became smaller, so the field may now be hidden.
      // Scroll it back into view, but only on touch screens: on a desktop, the user may be reading far from the field
      // while resizing the window.
      const { activeElement } = document
      if (!shrinks || !matchMedia('(pointer: coarse)').matches || !activeElement?.matches('input, textarea')) return
      // If the search box of an open list has the focus, scroll to the field that has opened the list. The search box
      // moves with that field.
      const field = document.querySelector('[role=combobox][aria-expanded=true]') ?? activeElement
      field.scrollIntoView({ block: 'nearest' })
    }
    measure()
    viewport.addEventListener('resize', measure)
    viewport.addEventListener('scroll', measure)
    return () => {
      viewport.removeEventListener('resize', measure)
      viewport.removeEventListener('scroll', measure)
      removeVariables()
    }
  }, [])
}
