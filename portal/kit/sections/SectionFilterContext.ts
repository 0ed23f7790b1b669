import { createContext, use, useLayoutEffect } from 'react'

type PeriodFlag = { periodHidden?: boolean; setHidePeriod: (hidden: boolean) => void }

/** Provided by a section page round its widgets. They share one flag, and the latest call wins. */
export const SectionFilterContext = createContext<PeriodFlag | undefined>(undefined)

/** For a workspace whose present view has no use for the section's period. Does nothing outside a section. */
export function useHideSectionPeriod(hidden: boolean) {
  const setHidePeriod = use(SectionFilterContext)?.setHidePeriod
  // Before the paint, so that the period controls do not flash.
  useLayoutEffect(() => {
    setHidePeriod?.(hidden)
    return () => setHidePeriod?.(false)
  }, [setHidePeriod, hidden])
}
