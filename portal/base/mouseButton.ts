/** The pointer may move this far during a click, which can select a letter. */
const CLICK_TOLERANCE_PX = 8

let mouseDownX = 0
let isMouseDown = false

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

/** For `onFocus`: selects the text of the field. In Safari, releasing the mouse button would undo the selection. */
export function selectText({ target }: { target: HTMLInputElement }) {
  target.select()
  if (isMouseDown) target.addEventListener('mouseup', (event) => event.preventDefault(), { once: true })
}

function handleMouseDown({ button, clientX }: MouseEvent) {
  mouseDownX = clientX
  isMouseDown = button === 0
}

function handleRelease() {
  isMouseDown = false
}

globalThis.window?.addEventListener('mousedown', handleMouseDown, { capture: true })
globalThis.window?.addEventListener('mouseup', handleRelease, { capture: true })
// A click that turns into a drag fires no mouseup.
globalThis.window?.addEventListener('keydown', handleRelease, { capture: true })
