import { useEffect } from 'react'
import { applyTheme } from '#core/theme/applyTheme.ts'

/** Replaces the dark theme by the light one while a page is printed, because paper is white. */
export function usePrintInLightTheme() {
  useEffect(() => {
    function lighten() {
      if (document.documentElement.dataset.brivokTheme !== 'dark') return
      applyTheme('brivok', false)
      window.addEventListener('afterprint', () => applyTheme('dark', false), { once: true })
    }
    window.addEventListener('beforeprint', lighten)
    return () => window.removeEventListener('beforeprint', lighten)
  }, [])
}
