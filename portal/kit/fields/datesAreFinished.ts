/**
 * To be asked before a file or a link leaves for a period: a date that is half typed still stands for the one before it.
 * Its box says so by itself, and gets the focus. Those of a tab that is kept out of sight bound nothing here.
 */
export function datesAreFinished(): boolean {
  const boxes = [...document.querySelectorAll<HTMLInputElement>('input[data-date]')]
  const unfinished = boxes.find((box) => box.validity.customError && box.checkVisibility())
  unfinished?.focus()
  return !unfinished
}
