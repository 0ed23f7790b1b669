import { useSyncExternalStore } from 'react'

function subscribe(listener: () => void) {
  const observer = new MutationObserver(listener)
  observer.observe(document.documentElement, { attributeFilter: ['data-brivok-theme'] })
  return () => observer.disconnect()
}

/** For drawings that have their colours baked in. Whatever takes the theme's variables needs neither hook. */
export const useThemeId = () => useSyncExternalStore(subscribe, () => document.documentElement.dataset.brivokTheme)

export const useChartTheme = () => (useThemeId() === 'dark' ? 'dark' : 'light')
