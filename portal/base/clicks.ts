// If the server responds quickly, the screen can change between two clicks at the same place, or while Enter is held
// down. The second click or the repeated key would then hit whatever has taken the place of the button: the next step,
// the opposite action or another row.
//
// What is ignored:
// 1. After a click or key press that has started an action: the rest of the double click or of the held key.
// 2. After a click on a button that has disappeared, such as "Quitar" in a row: the second click of a double click. The
//    third is valid, because a user who removes several rows clicks steadily.
// 3. For a second after a click that has started an action: a click at the same place that would hit another control.

/** How long after a click that started an action another click at the same place must hit the same control. */
const SAME_CONTROL_MS = 1000
/** The same after the action has ended, if it took long. Nobody can read the label of a new button in less time. */
const READING_MS = 500
/** The pointer may move this far between two clicks at the same place, since a finger never hits the same point twice. */
const SAME_PLACE_PX = 16
/** Two taps at the same place within this time are a double tap. */
const DOUBLE_TAP_MS = 500

/** Whether the rest of a double click or of a held key is ignored. */
let ignoresRepeatedPresses = false
/** The last click of the mouse or a finger that was not ignored. */
let lastClick: { event: MouseEvent; control: Element | null; hasStartedAction: boolean } | undefined
/** The click that started the last action, until the user moves the pointer, scrolls or presses a key. */
let actionClick: { event: MouseEvent; control: Element; label: string; ignoreOthersUntil: number } | undefined

/** Loaded on demand, to keep the first screen small. */
const loadRowKeeper = () => import('./keepRowsUnderPointer.ts')

const controlOf = ({ target }: MouseEvent) => (target as Element).closest('a, button, label')
const labelOf = (control: Element) => `${control.ariaLabel} ${control.textContent}`

/**
 * Call this when a click or key press has started an action: ignores the second click of a double click, the repeats of a
 * held key, and for a second also a click at the same place that would hit another control.
 */
export function ignoreDoubleClick() {
  ignoresRepeatedPresses = true
  // An action may call this again, for example when its dialog closes.
  if (!lastClick || lastClick.hasStartedAction) return
  lastClick.hasStartedAction = true
  const { event } = lastClick
  const control = lastClick.control ?? (event.target as Element)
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

/**
 * The browser counts the clicks of a double click in `detail`, but Safari on iPhones and iPads reports 1 for each tap.
 * This corrects the count, for all code that relies on `detail`.
 */
function correctTapCount(tap: MouseEvent) {
  if (!navigator.maxTouchPoints || tap.detail !== 1 || !lastClick) return
  if (tap.timeStamp - lastClick.event.timeStamp >= DOUBLE_TAP_MS || !isSamePlace(lastClick.event, tap)) return
  Object.defineProperty(tap, 'detail', { value: lastClick.event.detail + 1 })
  // Count a third tap from this one. Its `mousedown` comes before its `click` and must not count as another tap.
  if (tap.type === 'click') lastClick.event = tap
}

function cancelEvent(event: Event) {
  event.preventDefault()
  event.stopImmediatePropagation()
}

/** The second click of a double click must not move focus, or the next keystrokes would go to the wrong place. */
function handleMouseDown(click: MouseEvent) {
  correctTapCount(click)
  if (ignoresRepeatedPresses && click.detail > 1) click.preventDefault()
}

function handleMouseMove(move: MouseEvent) {
  if (actionClick && !isSamePlace(actionClick.event, move)) allowNextClick()
}

function handleClick(click: MouseEvent) {
  correctTapCount(click)
  const isRepeated = ignoresRepeatedPresses && click.detail > 1
  const hitsNextRow = click.detail === 2 && lastClick?.control?.isConnected === false
  if (isRepeated || hitsNextRow || hitsAnotherControl(click)) return cancelEvent(click)
  if (click.detail === 1) ignoresRepeatedPresses = false
  // `detail` is 0 if the click comes from the keyboard or from code.
  if (!click.detail) lastClick = undefined
  else lastClick = { event: click, control: controlOf(click), hasStartedAction: false }
}

function handleKeyDown(key: KeyboardEvent) {
  allowNextClick()
  if (!key.repeat) ignoresRepeatedPresses = false
  else if (ignoresRepeatedPresses && (key.key === 'Enter' || key.key === ' ')) cancelEvent(key)
}

globalThis.window?.addEventListener('mousedown', handleMouseDown, { capture: true })
// The response to the first action could otherwise arrive before this file.
globalThis.window?.addEventListener('mousemove', () => loadRowKeeper().catch(() => {}), { once: true })
globalThis.window?.addEventListener('mousemove', handleMouseMove, { capture: true })
globalThis.window?.addEventListener('wheel', allowNextClick, { capture: true, passive: true })
globalThis.window?.addEventListener('touchmove', allowNextClick, { capture: true, passive: true })
globalThis.window?.addEventListener('click', handleClick, { capture: true })
globalThis.window?.addEventListener('keydown', handleKeyDown, { capture: true })
