// While an answer is being written its cards move, and a button may slide under a press that was meant for another.
import { stopFollowingEnd } from '../stopFollowingEnd.ts'

const SAMPLE_INTERVAL_MS = 100
/** So many reach back 400 ms, whenever the press comes. */
const MAX_SAMPLES = 5
/** A finger also hits what is just above and below a button. */
const TOUCH_TOLERANCE_PX = 6

/** Where each of these buttons lay of late. */
const recentPositions = new Map<Element, DOMRect[]>()
let timer: ReturnType<typeof setInterval> | undefined

function samplePositions() {
  for (const [button, boxes] of recentPositions) {
    recentPositions.set(button, [button.getBoundingClientRect(), ...boxes].slice(0, MAX_SAMPLES))
  }
}

function hasButtonMovedAway({ clientX: x, clientY: y }: MouseEvent) {
  const isHere = ({ left, right, top, bottom }: DOMRect) =>
    x >= left && x <= right && y >= top - TOUCH_TOLERANCE_PX && y <= bottom + TOUCH_TOLERANCE_PX
  return [...recentPositions].some(([button, boxes]) => boxes.some(isHere) && !isHere(button.getBoundingClientRect()))
}

function checkClick(click: MouseEvent) {
  // A key or a screen reader presses without a count. The second half of a double click must not confirm what the first
  // has only just brought into sight.
  if (click.detail === 0 || (click.detail === 1 && !hasButtonMovedAway(click))) return
  click.stopPropagation()
  // The chat then stands still, and the next press hits what it is meant for.
  stopFollowingEnd(click.currentTarget as Element)
}

/** A `ref` for a button that pays or sends: a press does not count where another such button lay a moment ago. */
export function ignoreMisplacedClick(button: HTMLElement | null) {
  if (!button) return
  if (!recentPositions.size) timer = setInterval(samplePositions, SAMPLE_INTERVAL_MS)
  recentPositions.set(button, [])
  button.addEventListener('click', checkClick)
  return () => {
    recentPositions.delete(button)
    if (!recentPositions.size) clearInterval(timer)
    button.removeEventListener('click', checkClick)
  }
}
