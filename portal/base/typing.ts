/** Elements that handle key presses themselves. */
const HANDLES_KEYS =
  'input, textarea, [contenteditable], [role=dialog], [role=alertdialog], [role=menu], [role=listbox], [role=combobox][aria-expanded=true]'

/**
 * Whether an element handles key presses itself, such as an input or an open dialog. Content that appears without a
 * click must not take the focus from such an element.
 */
export const handlesKeyPresses = (element: Element | null) => Boolean(element?.closest(HANDLES_KEYS))
export const focusedElementHandlesKeyPresses = () => handlesKeyPresses(document.activeElement)

/** Whether the user is in the middle of typing a text. A dialog that opens now would receive the rest of the text. */
export const isTypingText = () =>
  Boolean(document.activeElement?.matches(':is(input, textarea):not(:placeholder-shown), [contenteditable]'))

/**
 * Whether Enter in a message begins a new line instead of sending it. A phone's keyboard has no other key for that, and
 * users expect it from other chats. Tablets are excluded, since they may have a real keyboard.
 */
export const doesEnterInsertNewLine = () => matchMedia('(pointer: coarse) and (width < 40rem)').matches

/** Whether a character was typed outside all fields, dialogs and menus. Barcode scanners type wherever the focus is. */
export function isTypedOutsideFields({ key, ctrlKey, metaKey, altKey, target }: KeyboardEvent) {
  if (!/^\S$/.test(key) || ctrlKey || metaKey || altKey || !(target instanceof Element)) return false
  // In a closed select, letters choose an option. Digits come from a barcode scanner, because hardly any option starts
  // with a digit.
  return !target.closest(HANDLES_KEYS) && (!target.matches('[role=combobox]') || /\d/.test(key))
}
