// While an answer is being written, its cards move. A button may then move under a click that was meant for another
// one.
import { stopAutoScroll } from '../scrollEvents.ts'

const SAMPLE_INTERVAL_MS = 100
/** The number of positions to keep for each button, which covers the last 400 ms. */
const MAX_SAMPLES = 5
/** On a touch screen, a tap just above or below a button hits it, too. */
const TOUCH_TOLERANCE_PX = 6

/** The latest positions of each button that uses `ignoreMisplacedClick`. */
const recentPositions = new Map<Element, DOMRect[]>()
let timer: ReturnType<typeof setInterval> | undefined

function recordPositions() {
  for (const [button, boxes] of recentPositions) {
    recentPositions.set(button, [button.getBoundingClientRect(), ...boxes].slice(0, MAX_SAMPLES))
  }
}

function hasButtonMovedAway({ clientX: x, clientY: y }: MouseEvent) {
  const containsClick = ({ left, right, top, bottom }: DOMRect) =>
    x >= left && x <= right && y >= top - TOUCH_TOLERANCE_PX && y <= bottom + TOUCH_TOLERANCE_PX
  return [...recentPositions].some(
    ([button, boxes]) => boxes.some(containsClick) && !containsClick(button.getBoundingClientRect()),
  )
}

function blockMisplacedClick(click: MouseEvent) {
  // A click by keyboard or screen reader has a count of 0 and is always valid. The second half of a double click never
  // is: it must not confirm something that the first half has only just revealed.
  if (click.detail === 0 || (click.detail === 1 && !hasButtonMovedAway(click))) return
  click.stopPropagation()
  // Stop the chat from scrolling, so that the next click hits the intended button.
  stopAutoScroll(click.currentTarget as Element)
}

/**
 * A `ref` for a button that pays or sends something. Ignores a click at a position where another such button was a
 * moment ago.
 */
export function ignoreMisplacedClick(button: HTMLElement | null) {
  if (!button) return
  if (!recentPositions.size) timer = setInterval(recordPositions, SAMPLE_INTERVAL_MS)
  recentPositions.set(button, [])
  button.addEventListener('click', blockMisplacedClick)
  return () => {
    recentPositions.delete(button)
    if (!recentPositions.size) clearInterval(timer)
    button.removeEventListener('click', blockMisplacedClick)
  }
}
