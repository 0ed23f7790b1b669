import { useSyncExternalStore } from 'react'

const listeners = new Set<() => void>()
let observer: MutationObserver | undefined

function subscribe(listener: () => void) {
  if (!listeners.size) {
    observer = new MutationObserver(() => {
      for (const each of listeners) each()
    })
    observer.observe(document.documentElement, { attributeFilter: ['data-brivok-theme'] })
  }
  listeners.add(listener)
  return () => {
    listeners.delete(listener)
    if (!listeners.size) observer?.disconnect()
  }
}

/** For drawings that have their colours baked in. Whatever takes the theme's variables needs neither hook. */
export const useThemeId = () => useSyncExternalStore(subscribe, () => document.documentElement.dataset.brivokTheme)

export const useChartTheme = () => (useThemeId() === 'dark' ? 'dark' : 'light')
