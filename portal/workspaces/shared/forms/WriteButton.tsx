import type { ComponentProps, MouseEvent } from 'react'
import { ActionButton, Button } from '#core/ui/Button.tsx'
import type { Writes } from '../page/useWrites.ts'

type Props = ComponentProps<typeof Button> & {
  writes: Pick<Writes, 'busy' | 'running'>
  /** The name that the caller passes to `writes.run` for this button's write. */
  name: string
  busyLabel?: string
  /** Makes the button smaller, for a table row or a toolbar. */
  compact?: boolean
  /**
   * Whether the button disappears after its write. If so, a click first moves the keyboard focus to the button's row,
   * dialog or section, so that the focus is not lost.
   */
  disappears?: boolean
}

function focusRowOrSection(button: HTMLElement) {
  const container = button.closest<HTMLElement>('tr, [role=dialog]') ?? button.closest('section')
  if (!container) return
  if (!container.hasAttribute('tabindex')) container.tabIndex = -1
  container.focus({ preventScroll: true })
}

/**
 * A button that starts a write. It is disabled while any write of the page is running. During its own write, it shows
 * `busyLabel`.
 */
export function WriteButton({ writes, name, busyLabel, compact, disappears, onClick, children, ...button }: Props) {
  const ButtonType = compact ? ActionButton : Button

  function handleClick(click: MouseEvent<HTMLButtonElement>) {
    // Do nothing while a write is running. Pressing Enter in a field of the form also clicks this button.
    if (writes.busy) return click.preventDefault()
    if (disappears) focusRowOrSection(click.currentTarget)
    onClick?.(click)
  }

  return (
    <ButtonType
      type="button"
      {...button}
      // Do not use `disabled`, because the button would lose keyboard focus.
      aria-disabled={writes.busy || undefined}
      onClick={handleClick}
    >
      {(writes.running === name && busyLabel) || children}
    </ButtonType>
  )
}
