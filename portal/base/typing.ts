/** Elements that handle key presses themselves. */
const HANDLES_KEYS =
  'input, textarea, [contenteditable], [role=dialog], [role=alertdialog], [role=menu], [role=listbox], [role=combobox][aria-expanded=true]'

/**
 * Whether an element handles key presses itself. Content that appears without a click must not take the focus from it.
 */
export const handlesKeys = (element: Element | null) => Boolean(element?.closest(HANDLES_KEYS))
export const isKeyboardInUse = () => handlesKeys(document.activeElement)

/** Whether the user is in the middle of typing a text. A dialog that opens now would receive the rest of it. */
export const isTypingText = () =>
  Boolean(document.activeElement?.matches(':is(input, textarea):not(:placeholder-shown), [contenteditable]'))

/**
 * Whether Enter in a message begins a new line instead of sending it. A phone's keyboard has no other key for that, and
 * users expect it from other chats. A tablet may have a real keyboard.
 */
export const isEnterNewLine = () => matchMedia('(pointer: coarse) and (width < 40rem)').matches

/** Whether a character was typed where no element handles it. Barcode scanners type wherever the focus is. */
export function isTypedOutsideFields({ key, ctrlKey, metaKey, altKey, target }: KeyboardEvent) {
  if (!/^\S$/.test(key) || ctrlKey || metaKey || altKey || !(target instanceof Element)) return false
  // A closed select jumps to an option by its first letter. Digits are left to barcodes, because hardly any option
  // starts with one.
  return !target.closest(HANDLES_KEYS) && (!target.matches('[role=combobox]') || /\d/.test(key))
}
