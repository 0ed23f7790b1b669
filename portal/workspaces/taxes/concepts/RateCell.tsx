import { TwoLines } from '#kit/table/TwoLines.tsx'
import type { RateText } from './taxRates.ts'

/** A reported rate stands out; one that was worked out says from what. */
export const RateCell = ({ text, tag, isInformed }: RateText) => (
  <TwoLines secondLine={tag}>
    <span className={isInformed ? 'font-semibold' : 'not-in-[tfoot]:text-muted'}>{text}</span>
  </TwoLines>
)
