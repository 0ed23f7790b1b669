import { createContext, use, useLayoutEffect } from 'react'

type PeriodFlag = { periodHidden?: boolean; setHidePeriod: (hidden: boolean) => void }

/** Provided by a section page for its widgets. They share one flag, and the last call wins. */
export const SectionFilterContext = createContext<PeriodFlag | undefined>(undefined)

/**
 * Hides the section's period filter while the current view of a workspace does not use it. Does nothing outside a
 * section.
 */
export function useHideSectionPeriod(hidden: boolean) {
  const setHidePeriod = use(SectionFilterContext)?.setHidePeriod
  // Before the first paint, so that the period filter does not flash.
  useLayoutEffect(() => {
    setHidePeriod?.(hidden)
    return () => setHidePeriod?.(false)
  }, [setHidePeriod, hidden])
}
