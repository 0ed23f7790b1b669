import { useMemo, useSyncExternalStore } from 'react'

const REDUCED_MOTION = '(prefers-reduced-motion: reduce)'

/** A sheet of paper is narrow: while it is printed the screen's answer stays, or its open panels would close. */
function watchOnScreen(query: string) {
  const [asked, print] = [matchMedia(query), matchMedia('print')]
  let onScreen = asked.matches
  return {
    subscribe(onChange: () => void) {
      asked.addEventListener('change', onChange)
      return () => asked.removeEventListener('change', onChange)
    },
    answer() {
      if (!print.matches) onScreen = asked.matches
      return onScreen
    },
  }
}

export function useMediaQuery(query: string): boolean {
  const { subscribe, answer } = useMemo(() => watchOnScreen(query), [query])
  return useSyncExternalStore(subscribe, answer)
}

export const useReducedMotion = () => useMediaQuery(REDUCED_MOTION)
export const prefersReducedMotion = () => matchMedia(REDUCED_MOTION).matches
export const scrollBehavior = (): ScrollBehavior => (prefersReducedMotion() ? 'instant' : 'smooth')
