import { type UIEvent, useState } from 'react'

const STEP = 50
const NEAR_EDGE_PX = 300

const around = (active: number, count: number) => ({ count, start: Math.max(0, active - STEP), end: active + STEP + 1 })

/** Of a long list only the options round the active one are drawn, and more as the eye nears either end. */
export function useDrawnPlaces<Option>(options: readonly Option[], active: number) {
  const [span, setSpan] = useState(() => around(active, options.length))
  const { start, end } = span
  const leftBehind = active >= end || (active >= 0 && active < start)
  if (leftBehind || span.count !== options.length) setSpan(around(active, options.length))

  function onScroll({ currentTarget: box }: UIEvent) {
    if (start > 0 && box.scrollTop < NEAR_EDGE_PX) {
      // The browser keeps the view still while options come in above, except at the very top.
      box.scrollTop ||= 1
      setSpan({ ...span, start: Math.max(0, start - STEP) })
    } else if (end < options.length && box.scrollHeight - box.scrollTop - box.clientHeight < NEAR_EDGE_PX) {
      setSpan({ ...span, end: end + STEP })
    }
  }

  return { drawn: options.slice(start, end).map((option, offset) => ({ option, place: start + offset })), onScroll }
}
