/**
 * Returns whether all visible date inputs are valid, and focuses the first invalid one. Call this before exporting or
 * sharing the data of a period: while a date is incomplete, the screen still uses the previous date.
 */
export function validateVisibleDates(): boolean {
  const inputs = [...document.querySelectorAll<HTMLInputElement>('input[data-date]')]
  const unfinished = inputs.find((box) => box.validity.customError && box.checkVisibility())
  unfinished?.focus()
  return !unfinished
}
