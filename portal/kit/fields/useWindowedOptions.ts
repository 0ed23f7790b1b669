import { type UIEvent, useState } from 'react'

const STEP = 50
const NEAR_EDGE_PX = 300

const optionRangeAround = (activeIndex: number, count: number) => ({
  count,
  start: Math.max(0, activeIndex - STEP),
  end: activeIndex + STEP + 1,
})

/**
 * Renders only the options around the active one. Renders more options when the user scrolls near the first or the last
 * rendered one.
 */
export function useWindowedOptions<Option>(options: readonly Option[], activeIndex: number) {
  const [range, setRange] = useState(() => optionRangeAround(activeIndex, options.length))
  const { start, end } = range
  const isActiveOutside = activeIndex >= end || (activeIndex >= 0 && activeIndex < start)
  if (isActiveOutside || range.count !== options.length) setRange(optionRangeAround(activeIndex, options.length))

  function onScroll({ currentTarget: list }: UIEvent) {
    if (start > 0 && list.scrollTop < NEAR_EDGE_PX) {
      // When options are added above, the browser keeps the scroll position. It does not do so at the very top, so
      // scroll down by a pixel.
      list.scrollTop ||= 1
      setRange({ ...range, start: Math.max(0, start - STEP) })
    } else if (end < options.length && list.scrollHeight - list.scrollTop - list.clientHeight < NEAR_EDGE_PX) {
      setRange({ ...range, end: end + STEP })
    }
  }

  return { rendered: options.slice(start, end).map((option, offset) => ({ option, index: start + offset })), onScroll }
}
