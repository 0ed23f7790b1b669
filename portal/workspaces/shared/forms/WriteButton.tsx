import type { ComponentProps } from 'react'
import { Button } from '#core/ui/Button.tsx'
import type { Writes } from '../page/useWrites.ts'

type Props = ComponentProps<typeof Button> & {
  writes: Writes
  /** The name under which its write runs. */
  name: string
  busyLabel?: string
}

/** Rests while any write of the page runs, and says so while it is its own. */
export function WriteButton({ writes, name, busyLabel, disabled, children, ...button }: Props) {
  return (
    <Button {...button} disabled={disabled || writes.resting}>
      {(writes.running === name && busyLabel) || children}
    </Button>
  )
}
