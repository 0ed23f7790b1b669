import { type UIEvent, useState } from 'react'

const STEP = 50
const NEAR_EDGE_PX = 300

const rangeAround = (active: number, count: number) => ({
  count,
  start: Math.max(0, active - STEP),
  end: active + STEP + 1,
})

/** Renders only the options around the active one, and more when the user scrolls near either end. */
export function useWindowedOptions<Option>(options: readonly Option[], active: number) {
  const [range, setRange] = useState(() => rangeAround(active, options.length))
  const { start, end } = range
  const isActiveOutside = active >= end || (active >= 0 && active < start)
  if (isActiveOutside || range.count !== options.length) setRange(rangeAround(active, options.length))

  function onScroll({ currentTarget: box }: UIEvent) {
    if (start > 0 && box.scrollTop < NEAR_EDGE_PX) {
      // When options are added above, the browser keeps the scroll position, except at the very top.
      box.scrollTop ||= 1
      setRange({ ...range, start: Math.max(0, start - STEP) })
    } else if (end < options.length && box.scrollHeight - box.scrollTop - box.clientHeight < NEAR_EDGE_PX) {
      setRange({ ...range, end: end + STEP })
    }
  }

  return { rendered: options.slice(start, end).map((option, offset) => ({ option, index: start + offset })), onScroll }
}
