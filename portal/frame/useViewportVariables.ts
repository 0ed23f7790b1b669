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
      style.setProperty(HEIGHT, `${viewport.height}px`)
      style.setProperty(TOP, `${viewport.offsetTop}px`)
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
