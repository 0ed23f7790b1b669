// If the server responds quickly, the screen can change between two clicks at the same place, or while Enter is held
// down. The second click or the repeated key would then hit whatever has taken the place of the button: the next step,
// the opposite action or another row.

/** How long after a click that started an action another click at the same place must hit the same control. */
const SAME_CONTROL_MS = 1000
/** The same after the action has ended, if it took long. Nobody can read the label of a new button in less time. */
const READING_MS = 500
/** The pointer may move this far between two clicks at the same place, since a finger never hits the same point twice. */
const SAME_PLACE_PX = 16
/** A finger that touches the same place again this soon after a click makes a double tap. */
const DOUBLE_TAP_MS = 400

let ignoresRepeatedPresses = false
/** The last click of the mouse or a finger, until it starts an action. */
let lastClick: MouseEvent | undefined
/** The click that started the last action, until the user moves the pointer, scrolls or presses a key. */
let actionClick: { event: MouseEvent; control: Element; label: string; ignoreOthersUntil: number } | undefined
let previousClick: MouseEvent | undefined
/** What the first click of the current double click has hit. */
let clickedControl: Element | null | undefined
let isSecondTap = false
let mouseDownX = 0
let isMouseDown = false

/** Loaded on demand, to keep the first screen small. */
const loadRowKeeper = () => import('./keepRowsUnderPointer.ts')

const labelOf = (control: Element) => `${control.ariaLabel} ${control.textContent}`

/**
 * Call this when a click or key press has started an action: ignores the second click of a double click, the repeats of a
 * held key, and for a second also a click at the same place that would hit another control.
 */
export function ignoreDoubleClick() {
  ignoresRepeatedPresses = true
  const event = lastClick
  lastClick = undefined
  if (!event) return
  const target = event.target as Element
  const control = target.closest('a, button, label') ?? target
  // A click beside a dialog only closes it. The next click may be meant for what the dialog had covered.
  if (!control.matches('[data-overlay]'))
    actionClick = { event, control, label: labelOf(control), ignoreOthersUntil: event.timeStamp + SAME_CONTROL_MS }
  // Keep the rows of a list in place when the response arrives. If loading fails, the rows may move.
  loadRowKeeper()
    .then(({ keepRowsUnderPointer }) => keepRowsUnderPointer(control))
    .catch(() => {})
}

/**
 * Call this when an action has ended and its screen is about to show other buttons: ignores a click that was meant for
 * the previous one.
 */
export function ignoreHastyClick() {
  if (actionClick)
    actionClick.ignoreOthersUntil = Math.max(actionClick.ignoreOthersUntil, performance.now() + READING_MS)
}

/** Call this after an action that the user may want to repeat at once for the next item, which has moved to its place. */
export function allowNextClick() {
  actionClick = undefined
}

/** Whether this is the second click of a double click. Safari on iPhones and iPads counts it as a first click again. */
export const isSecondClick = ({ detail }: MouseEvent) => detail > 1 || (detail === 1 && isSecondTap)

const isSamePlace = (first: MouseEvent, second: MouseEvent) =>
  Math.hypot(second.clientX - first.clientX, second.clientY - first.clientY) <= SAME_PLACE_PX

/** Whether the screen has changed under the pointer since the click that started the last action. */
function hitsAnotherControl(click: MouseEvent) {
  if (!actionClick || !click.detail || !isSamePlace(actionClick.event, click)) return false
  const { control, label, ignoreOthersUntil } = actionClick
  // A button for the next step may be the same element with another label.
  const isSameControl = control.contains(click.target as Node) && labelOf(control) === label
  return !isSameControl && click.timeStamp < ignoreOthersUntil
}

/** The pointer may move this far during a click, which can select a letter. */
const CLICK_TOLERANCE_PX = 8

/** Whether a click event is only the end of a text selection: dragging over text also fires a click on its element. */
export const endsTextSelection = ({ detail, clientX }: Pick<MouseEvent, 'detail' | 'clientX'>) =>
  detail > 0 && Math.abs(clientX - mouseDownX) > CLICK_TOLERANCE_PX && getSelection()?.type === 'Range'

/**
 * Runs `callback` once the mouse button is released, or now if none is down. Use it to show an error on blur: the
 * message could otherwise push away the button that the user is clicking.
 */
export function afterMouseUp(callback: () => void) {
  if (isMouseDown) addEventListener('mouseup', callback, { capture: true, once: true })
  else callback()
}

function cancelEvent(event: Event) {
  event.preventDefault()
  event.stopImmediatePropagation()
}

function handlePointerDown(press: PointerEvent) {
  isSecondTap =
    press.pointerType !== 'mouse' &&
    previousClick !== undefined &&
    press.timeStamp - previousClick.timeStamp < DOUBLE_TAP_MS &&
    isSamePlace(previousClick, press)
}

/** The second click of a double click must not move focus, or the next keystrokes would go to the wrong place. */
function handleMouseDown(click: MouseEvent) {
  mouseDownX = click.clientX
  isMouseDown = click.button === 0
  if (ignoresRepeatedPresses && isSecondClick(click)) click.preventDefault()
}

function handleMouseUp() {
  isMouseDown = false
}

function handleMouseMove(move: MouseEvent) {
  if (actionClick && !isSamePlace(actionClick.event, move)) allowNextClick()
}

function handleClick(click: MouseEvent) {
  previousClick = click
  // A button such as "Quitar" disappears with its row. The second click would hit that of the next row.
  const ignoresSecondClick = ignoresRepeatedPresses || clickedControl?.isConnected === false
  if ((ignoresSecondClick && isSecondClick(click)) || hitsAnotherControl(click)) return cancelEvent(click)
  clickedControl = click.target instanceof Element ? click.target.closest('a, button, label') : undefined
  // `detail` is 0 if the click comes from the keyboard or from code.
  if (click.detail === 1) ignoresRepeatedPresses = false
  lastClick = click.detail ? click : undefined
}

function handleKeyDown(key: KeyboardEvent) {
  // A click that turns into a drag fires no mouseup.
  isMouseDown = false
  allowNextClick()
  if (!key.repeat) ignoresRepeatedPresses = false
  else if (ignoresRepeatedPresses && (key.key === 'Enter' || key.key === ' ')) cancelEvent(key)
}

globalThis.window?.addEventListener('pointerdown', handlePointerDown, { capture: true })
globalThis.window?.addEventListener('mousedown', handleMouseDown, { capture: true })
// The response to the first action could otherwise arrive before this file.
globalThis.window?.addEventListener('mousemove', () => loadRowKeeper().catch(() => {}), { once: true })
globalThis.window?.addEventListener('mouseup', handleMouseUp, { capture: true })
globalThis.window?.addEventListener('mousemove', handleMouseMove, { capture: true })
globalThis.window?.addEventListener('wheel', allowNextClick, { capture: true, passive: true })
globalThis.window?.addEventListener('touchmove', allowNextClick, { capture: true, passive: true })
globalThis.window?.addEventListener('click', handleClick, { capture: true })
globalThis.window?.addEventListener('keydown', handleKeyDown, { capture: true })
