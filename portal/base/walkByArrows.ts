import type { KeyboardEvent } from 'react'

/** The `onKeyDown` of a row or a grid of buttons that are one tab stop together: the arrows lead from one to the next. */
export function walkByArrows(event: KeyboardEvent<HTMLElement>) {
  // Alt and an arrow is the way back in the history.
  if (event.altKey || event.ctrlKey || event.metaKey) return
  const buttons = [...event.currentTarget.querySelectorAll('button')]
  const place = buttons.indexOf(event.target as HTMLButtonElement)
  // Buttons that only wrap have no columns: up and down then lead to their neighbours.
  const columns = getComputedStyle(event.currentTarget).gridTemplateColumns.split(' ').length
  const targets = new Map([
    ['ArrowLeft', buttons.at(place - 1)],
    ['ArrowRight', buttons[(place + 1) % buttons.length]],
    ['ArrowUp', buttons[place - columns]],
    ['ArrowDown', buttons[place + columns]],
    ['Home', buttons[0]],
    ['End', buttons.at(-1)],
  ])
  const target = targets.get(event.key)
  if (!target) return
  event.preventDefault()
  target.focus()
}
