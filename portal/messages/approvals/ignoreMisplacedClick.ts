// While an answer is being written, its cards move. So a button can slide under the pointer just before the user clicks
// another button.
import { isMeantForCoveredFrame } from '#base/clicks.ts'
import { stopAutoScroll } from '../scrollEvents.ts'

const SAMPLE_INTERVAL_MS = 100
/** The number of positions to keep for each button. Together they cover the last 400 ms. */
const MAX_SAMPLES = 5
/** On a touch screen, a tap just above or below a button also hits the button. */
const TOUCH_TOLERANCE_PX = 6

/** The latest positions of each button that uses `ignoreMisplacedClick`. */
const recentPositions = new Map<Element, DOMRect[]>()
let timer: ReturnType<typeof setInterval> | undefined

function saveButtonPositions() {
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
  // `detail` counts the clicks. It is 0 for a click by keyboard or screen reader, which is always valid. The second
  // click of a double click is never valid: it could confirm something that the first click has only just revealed.
  if (click.detail === 0 || (click.detail === 1 && !hasButtonMovedAway(click) && !isMeantForCoveredFrame())) return
  click.stopPropagation()
  // Stop the chat from scrolling, so that the next click hits the intended button.
  stopAutoScroll(click.currentTarget as Element)
}

/**
 * A `ref` for a button that pays or sends something. Ignores a click if another such button, or a page that the
 * assistant wrote, was at the clicked position a moment ago.
 */
export function ignoreMisplacedClick(button: HTMLElement | null) {
  if (!button) return
  if (!recentPositions.size) timer = setInterval(saveButtonPositions, SAMPLE_INTERVAL_MS)
  recentPositions.set(button, [])
  button.addEventListener('click', blockMisplacedClick)
  return () => {
    recentPositions.delete(button)
    if (!recentPositions.size) clearInterval(timer)
    button.removeEventListener('click', blockMisplacedClick)
  }
}
