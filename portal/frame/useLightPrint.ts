import { useEffect } from 'react'
import { applyTheme } from '#core/theme/applyTheme.ts'

/** Paper is white: the dark theme steps aside while a page is printed. */
export function useLightPrint() {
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
