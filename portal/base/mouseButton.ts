/** The distance that the pointer may move during a normal click. Such a small movement can select a letter. */
const CLICK_TOLERANCE_PX = 8

let mouseDownX = 0
let isMouseDown = false

/** Whether a click event is only the end of a text selection: dragging over text also fires a click on its element. */
export const isEndOfTextSelection = ({ detail, clientX }: Pick<MouseEvent, 'detail' | 'clientX'>) =>
  detail > 0 && Math.abs(clientX - mouseDownX) > CLICK_TOLERANCE_PX && getSelection()?.type === 'Range'

/**
 * Runs `callback` once the mouse button is released, or now if none is down. Use it to show an error on blur: the
 * message could otherwise push away the button that the user is clicking.
 */
export function runAfterMouseUp(callback: () => void) {
  if (isMouseDown) addEventListener('mouseup', callback, { capture: true, once: true })
  else callback()
}

/** For `onFocus`: selects the text of the field. In Safari, releasing the mouse button would undo the selection. */
export function selectText({ target }: { target: HTMLInputElement }) {
  target.select()
  if (isMouseDown) target.addEventListener('mouseup', (event) => event.preventDefault(), { once: true })
}

function handleMouseDown({ button, clientX }: MouseEvent) {
  mouseDownX = clientX
  isMouseDown = button === 0
}

function clearMouseDown() {
  isMouseDown = false
}

globalThis.window?.addEventListener('mousedown', handleMouseDown, { capture: true })
globalThis.window?.addEventListener('mouseup', clearMouseDown, { capture: true })
// There is no `mouseup` after the user has dragged something, so the next key press resets `isMouseDown`.
globalThis.window?.addEventListener('keydown', clearMouseDown, { capture: true })
