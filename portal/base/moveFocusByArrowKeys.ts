import type { KeyboardEvent } from 'react'

/** `onKeyDown` for a row or grid of buttons with a single tab stop: the arrow keys move focus between the buttons. */
export function moveFocusByArrowKeys(event: KeyboardEvent<HTMLElement>) {
  // Leave Alt with an arrow key to the browser, which goes back or forward in its history.
  if (event.altKey || event.ctrlKey || event.metaKey) return
  const buttons = [...event.currentTarget.querySelectorAll('button')]
  const index = buttons.indexOf(event.target as HTMLButtonElement)
  // Without a grid there is only one column, so up and down move to the previous and the next button.
  const columns = getComputedStyle(event.currentTarget).gridTemplateColumns.split(' ').length
  const targets = new Map([
    ['ArrowLeft', buttons.at(index - 1)],
    ['ArrowRight', buttons[(index + 1) % buttons.length]],
    ['ArrowUp', buttons[index - columns]],
    ['ArrowDown', buttons[index + columns]],
    ['Home', buttons[0]],
    ['End', buttons.at(-1)],
  ])
  const target = targets.get(event.key)
  if (!target) return
  event.preventDefault()
  target.focus()
}
