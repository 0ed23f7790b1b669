/** Where keys have a meaning of their own. */
const TAKES_KEYS =
  'input, textarea, [contenteditable], [role=dialog], [role=alertdialog], [role=menu], [role=listbox], [role=combobox][aria-expanded=true]'

/** What arrives by itself never takes the focus from there. */
export const takesKeys = (element: Element | null) => Boolean(element?.closest(TAKES_KEYS))
export const isFieldInUse = () => takesKeys(document.activeElement)

/** Somebody is in the middle of a text, and a dialog that opens by itself would swallow the rest. */
export const isWriting = () =>
  Boolean(document.activeElement?.matches(':is(input, textarea):not(:placeholder-shown), [contenteditable]'))

/** A character that nothing takes: a scanner types wherever the focus is. */
export function isStray({ key, ctrlKey, metaKey, altKey, target }: KeyboardEvent) {
  if (!/^\S$/.test(key) || ctrlKey || metaKey || altKey || !(target instanceof Element)) return false
  // A closed selector finds its options by their first letter; none begins with a digit.
  return !target.closest(TAKES_KEYS) && (!target.matches('[role=combobox]') || /\d/.test(key))
}
