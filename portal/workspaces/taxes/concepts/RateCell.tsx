import { TwoLines } from '#kit/table/TwoLines.tsx'
import type { RateText } from './taxRates.ts'

/** Shows a rate. Rates reported by the platform are bold; calculated ones are muted and say from which amount. */
export const RateCell = ({ text, tag, isInformed }: RateText) => (
  <TwoLines secondLine={tag}>
    <span className={isInformed ? 'font-semibold' : 'not-in-[tfoot]:text-muted'}>{text}</span>
  </TwoLines>
)
