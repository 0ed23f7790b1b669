/**
 * Returns whether all visible date inputs are valid, and focuses the first one that is not. Call this before exporting
 * or sharing the data of a period: while a date is incomplete, the previous one still applies.
 */
export function validateVisibleDates(): boolean {
  const inputs = [...document.querySelectorAll<HTMLInputElement>('input[data-date]')]
  const unfinished = inputs.find((box) => box.validity.customError && box.checkVisibility())
  unfinished?.focus()
  return !unfinished
}
