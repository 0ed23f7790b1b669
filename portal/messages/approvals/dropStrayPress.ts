// While an answer is being written its cards move, and a button may slide under a press that was meant for another.
import { announceReader } from '../readerInteraction.ts'

const LOOK_MS = 100
/** So many reach back 400 ms, whenever the press comes. */
const LOOKS = 5
/** A finger also hits what is just above and below a button. */
const FINGER = 6

/** Where each of these buttons lay of late. */
const places = new Map<Element, DOMRect[]>()
let timer: ReturnType<typeof setInterval> | undefined

function look() {
  for (const [button, boxes] of places) {
    places.set(button, [button.getBoundingClientRect(), ...boxes].slice(0, LOOKS))
  }
}

function hasOneLeft({ clientX: x, clientY: y }: MouseEvent) {
  const isHere = ({ left, right, top, bottom }: DOMRect) =>
    x >= left && x <= right && y >= top - FINGER && y <= bottom + FINGER
  return [...places].some(([button, boxes]) => boxes.some(isHere) && !isHere(button.getBoundingClientRect()))
}

function hear(press: MouseEvent) {
  // A key or a screen reader presses without a count. The second half of a double click must not confirm what the first
  // has only just brought into sight.
  if (press.detail === 0 || (press.detail === 1 && !hasOneLeft(press))) return
  press.stopPropagation()
  // The chat then stands still, and the next press hits what it is meant for.
  announceReader(press.currentTarget as Element)
}

/** A `ref` for a button that pays or sends: a press does not count where another such button lay a moment ago. */
export function dropStrayPress(button: HTMLElement | null) {
  if (!button) return
  if (!places.size) timer = setInterval(look, LOOK_MS)
  places.set(button, [])
  button.addEventListener('click', hear)
  return () => {
    places.delete(button)
    if (!places.size) clearInterval(timer)
    button.removeEventListener('click', hear)
  }
}
