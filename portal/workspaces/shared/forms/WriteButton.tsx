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

function focusContainer(button: HTMLElement) {
  const container = button.closest<HTMLElement>('tr, [role=dialog]') ?? button.closest('section')
  if (!container) return
  if (!container.hasAttribute('tabindex')) container.tabIndex = -1
  container.focus({ preventScroll: true })
}

/** Rests while any write of the page runs, and says so while it is its own. */
export function WriteButton({ writes, name, busyLabel, compact, disappears, onClick, children, ...button }: Props) {
  const ButtonType = compact ? ActionButton : Button

  function handleClick(click: MouseEvent<HTMLButtonElement>) {
    // Enter in a form's field is a click on this button too.
    if (writes.disabled) return click.preventDefault()
    if (disappears) focusContainer(click.currentTarget)
    onClick?.(click)
  }

  return (
    <ButtonType
      type="button"
      {...button}
      // Not `disabled`, which would drop the keyboard's focus.
      aria-disabled={writes.disabled || undefined}
      onClick={handleClick}
    >
      {(writes.running === name && busyLabel) || children}
    </ButtonType>
  )
}
