import { useMemo, useSyncExternalStore } from 'react'

const REDUCED_MOTION = '(prefers-reduced-motion: reduce)'

/**
 * Watches a media query, but keeps its result while printing. Paper is narrow, so the layout would change and open
 * panels would close.
 */
function createMediaQueryStore(query: string) {
  const [media, print] = [matchMedia(query), matchMedia('print')]
  let screenMatches = media.matches
  return {
    subscribe(onChange: () => void) {
      media.addEventListener('change', onChange)
      return () => media.removeEventListener('change', onChange)
    },
    getMatches() {
      if (!print.matches) screenMatches = media.matches
      return screenMatches
    },
  }
}

export function useMediaQuery(query: string): boolean {
  const { subscribe, getMatches } = useMemo(() => createMediaQueryStore(query), [query])
  return useSyncExternalStore(subscribe, getMatches)
}

export const useReducedMotion = () => useMediaQuery(REDUCED_MOTION)
export const prefersReducedMotion = () => matchMedia(REDUCED_MOTION).matches
export const preferredScrollBehavior = (): ScrollBehavior => (prefersReducedMotion() ? 'instant' : 'smooth')
