import { createContext, use, useLayoutEffect } from 'react'

type PeriodFlag = { periodHidden?: boolean; setHidePeriod: (hidden: boolean) => void }

/**
 * Lets the widgets of a section hide the section's period filter. If several widgets call `setHidePeriod`, the last
 * call wins.
 */
export const SectionFilterContext = createContext<PeriodFlag | undefined>(undefined)

/** Hides the section's period filter while the current view does not use it. Does nothing outside a section. */
export function useHideSectionPeriod(hidden: boolean) {
  const setHidePeriod = use(SectionFilterContext)?.setHidePeriod
  // Use a layout effect, because it runs before the first paint. Otherwise the period filter would be visible for a
  // moment.
  useLayoutEffect(() => {
    setHidePeriod?.(hidden)
    return () => setHidePeriod?.(false)
  }, [setHidePeriod, hidden])
}
