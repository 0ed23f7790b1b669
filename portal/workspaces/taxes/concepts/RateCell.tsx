import { TwoLines } from '#kit/table/TwoLines.tsx'
import type { RateText } from './taxRates.ts'

/**
 * Shows a rate. Rates that the platform has reported are bold. Calculated rates are muted, and name the amount from
 * which they were calculated.
 */
export const RateCell = ({ text, tag, isInformed }: RateText) => (
  <TwoLines secondLine={tag}>
    <span className={isInformed ? 'font-semibold' : 'not-in-[tfoot]:text-muted'}>{text}</span>
  </TwoLines>
)
