import type { KeyboardEvent } from 'react'

/** `onKeyDown` for a row or grid of buttons with a single tab stop: the arrow keys move focus between the buttons. */
export function moveFocusByArrowKeys(event: KeyboardEvent<HTMLElement>) {
  // Alt and an arrow key go back or forward in the browser history.
  if (event.altKey || event.ctrlKey || event.metaKey) return
  const buttons = [...event.currentTarget.querySelectorAll('button')]
  const index = buttons.indexOf(event.target as HTMLButtonElement)
  // Buttons that wrap without a grid have no columns: up and down then move to the previous and next button.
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
