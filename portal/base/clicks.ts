// If the server responds quickly, the screen can change between the two clicks of a double click, or while Enter is
// held down. The second click or the repeated key would then hit whatever has taken the place of the button: the next
// step, the opposite action or another row.

let ignoresRepeatedPresses = false
let clickTarget: Element | null = null
let mouseDownX = 0
let isMouseDown = false

/**
 * Call this when a click or key press has started an action: ignores the second click of a double click and the repeats
 * of a held key. The next separate press works again.
 */
export function ignoreDoubleClick() {
  ignoresRepeatedPresses = true
  const pressed = clickTarget
  clickTarget = null
  // Keeps the rows of a list in place when the response arrives. Loaded on demand, to keep the first screen small. If
  // loading fails, the rows may move.
  if (pressed)
    import('./keepRowsUnderPointer.ts')
      .then(({ keepRowsUnderPointer }) => keepRowsUnderPointer(pressed))
      .catch(() => {})
}

const isSecondClick = ({ detail }: MouseEvent) => detail > 1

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

/** The second click of a double click must not move focus, or the next keystrokes would go to the wrong place. */
function handleMouseDown(click: MouseEvent) {
  mouseDownX = click.clientX
  isMouseDown = click.button === 0
  if (ignoresRepeatedPresses && isSecondClick(click)) click.preventDefault()
}

function handleMouseUp() {
  isMouseDown = false
}

function handleClick(click: MouseEvent) {
  if (ignoresRepeatedPresses && isSecondClick(click)) cancelEvent(click)
  // `detail` is 0 if the click comes from the keyboard or from code.
  if (click.detail === 1) ignoresRepeatedPresses = false
  clickTarget = click.detail && click.target instanceof Element ? click.target : null
}

function handleKeyDown(key: KeyboardEvent) {
  // A click that turns into a drag fires no mouseup.
  isMouseDown = false
  if (!key.repeat) ignoresRepeatedPresses = false
  else if (ignoresRepeatedPresses && (key.key === 'Enter' || key.key === ' ')) cancelEvent(key)
}

globalThis.window?.addEventListener('mousedown', handleMouseDown, { capture: true })
globalThis.window?.addEventListener('mouseup', handleMouseUp, { capture: true })
globalThis.window?.addEventListener('click', handleClick, { capture: true })
globalThis.window?.addEventListener('keydown', handleKeyDown, { capture: true })
