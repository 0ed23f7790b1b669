import type { ComponentProps } from 'react'
import { ActionButton, Button } from '#core/ui/Button.tsx'
import type { Writes } from '../page/useWrites.ts'

type Props = ComponentProps<typeof Button> & {
  writes: Writes
  /** The name under which its write runs. */
  name: string
  busyLabel?: string
  /** In a row or a toolbar. */
  compact?: boolean
}

/** Rests while any write of the page runs, and says so while it is its own. */
export function WriteButton({ writes, name, busyLabel, compact, disabled, children, ...button }: Props) {
  const Look = compact ? ActionButton : Button
  return (
    <Look type="button" {...button} disabled={disabled || writes.resting}>
      {(writes.running === name && busyLabel) || children}
    </Look>
  )
}
