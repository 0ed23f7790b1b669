import type { ComponentProps, MouseEvent } from 'react'
import { ActionButton, Button } from '#core/ui/Button.tsx'
import type { Writes } from '../page/useWrites.ts'

type Props = ComponentProps<typeof Button> & {
  writes: Pick<Writes, 'disabled' | 'running'>
  /** The name under which its write runs. */
  name: string
  busyLabel?: string
  /** In a row or a toolbar. */
  compact?: boolean
  /** It goes away with its write, and the keyboard would go with it: its row, dialog or section takes the focus before. */
  disappears?: boolean
}

function focusAround(button: HTMLElement) {
  const place = button.closest<HTMLElement>('tr, [role=dialog]') ?? button.closest('section')
  if (!place) return
  if (!place.hasAttribute('tabindex')) place.tabIndex = -1
  place.focus({ preventScroll: true })
}

/** Rests while any write of the page runs, and says so while it is its own. */
export function WriteButton({ writes, name, busyLabel, compact, disappears, onClick, children, ...button }: Props) {
  const Look = compact ? ActionButton : Button

  function press(click: MouseEvent<HTMLButtonElement>) {
    // Enter in a form's field is a click on this button too.
    if (writes.disabled) return click.preventDefault()
    if (disappears) focusAround(click.currentTarget)
    onClick?.(click)
  }

  return (
    <Look
      type="button"
      {...button}
      // Not `disabled`, which would drop the keyboard's focus.
      aria-disabled={writes.disabled || undefined}
      onClick={press}
    >
      {(writes.running === name && busyLabel) || children}
    </Look>
  )
}
