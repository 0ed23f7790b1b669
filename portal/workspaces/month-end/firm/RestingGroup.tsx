import type { ReactNode, SyntheticEvent } from 'react'

const MOVING_KEYS = ['Tab', 'Escape']

function hold(event: SyntheticEvent & { key?: string }) {
  if (MOVING_KEYS.includes(event.key ?? '')) return
  event.preventDefault()
  event.stopPropagation()
}

type Props = { label: string; resting: boolean; className: string; children: ReactNode }

/** Rests as a whole: disabling each control would drop the focus, and redraw hundreds of them twice. */
export const RestingGroup = ({ label, resting, className, children }: Props) => (
  <fieldset
    aria-label={label}
    aria-disabled={resting}
    onClickCapture={resting ? hold : undefined}
    onKeyDownCapture={resting ? hold : undefined}
    className={className}
  >
    {children}
  </fieldset>
)
