import { useSyncExternalStore } from 'react'

function subscribe(listener: () => void) {
  const observer = new MutationObserver(listener)
  observer.observe(document.documentElement, { attributeFilter: ['data-brivok-theme'] })
  return () => observer.disconnect()
}

/** Returns the current theme's id, for charts and diagrams that cannot use the theme's CSS variables. */
export const useThemeId = () => useSyncExternalStore(subscribe, () => document.documentElement.dataset.brivokTheme)

export const useChartTheme = () => (useThemeId() === 'dark' ? 'dark' : 'light')
