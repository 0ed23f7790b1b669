// A quick server answers between the halves of a double click, or while Enter is still held. What follows of that press
// would land on the next step, on the opposite action, or on the row that has moved up.

let spent = false
let pressedOn: Element | null = null
let pressedAt = 0
let isDown = false

/** The press that is being answered has done its work, and does nothing more. The next one counts again. */
export function spendPress() {
  spent = true
  const pressed = pressedOn
  pressedOn = null
  // The first screen fetches none of it, and it is there before the answer. Without it the rows move as they like.
  if (pressed) import('./steadyRows.ts').then(({ steadyRows }) => steadyRows(pressed)).catch(() => {})
}

const isSecondClick = ({ detail }: MouseEvent) => detail > 1

/** A hand moves so far in the middle of a click, and selects a letter on the way. */
const SHAKE_PX = 8

/** Dragging over a text, to copy it, ends in a click on what holds the text. */
export const endsSelection = ({ detail, clientX }: Pick<MouseEvent, 'detail' | 'clientX'>) =>
  detail > 0 && Math.abs(clientX - pressedAt) > SHAKE_PX && getSelection()?.type === 'Range'

/** What a field says as it is left may not push the button that is being pressed from under the pointer. */
export function afterPress(tell: () => void) {
  if (isDown) addEventListener('mouseup', tell, { capture: true, once: true })
  else tell()
}

function drop(event: Event) {
  event.preventDefault()
  event.stopImmediatePropagation()
}

/** It would take the focus to what now lies under the pointer, and what is typed next would be lost there. */
function hearMouseDown(click: MouseEvent) {
  pressedAt = click.clientX
  isDown = click.button === 0
  if (spent && isSecondClick(click)) click.preventDefault()
}

function hearMouseUp() {
  isDown = false
}

function hearClick(click: MouseEvent) {
  if (spent && isSecondClick(click)) drop(click)
  // A click without a count comes from a key, or from the program.
  if (click.detail === 1) spent = false
  pressedOn = click.detail && click.target instanceof Element ? click.target : null
}

function hearKey(key: KeyboardEvent) {
  // A press that became a drag has no end of its own.
  isDown = false
  if (!key.repeat) spent = false
  else if (spent && (key.key === 'Enter' || key.key === ' ')) drop(key)
}

globalThis.window?.addEventListener('mousedown', hearMouseDown, { capture: true })
globalThis.window?.addEventListener('mouseup', hearMouseUp, { capture: true })
globalThis.window?.addEventListener('click', hearClick, { capture: true })
globalThis.window?.addEventListener('keydown', hearKey, { capture: true })
