// A quick server answers between the halves of a double click. The second half would then land on the next step, on the
// opposite action, or on the row that has moved up. A key counts as a first click, however often it is pressed.
import type { MouseEvent } from 'react'

const isSecondClick = (click: MouseEvent) => click.detail > 1

/** An `onClick` that hears only the first half. */
export function onFirstClick<Click extends MouseEvent>(act?: (click: Click) => unknown) {
  return (click: Click) => {
    if (!isSecondClick(click)) act?.(click)
  }
}

/** For a submit button or a link, whose click is answered elsewhere. */
export function dropSecondClick(click: MouseEvent) {
  if (isSecondClick(click)) click.preventDefault()
}
