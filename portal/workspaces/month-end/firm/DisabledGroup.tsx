import { type ReactNode, type SyntheticEvent, useState } from 'react'
import { classNames } from '#core/ui/classNames.ts'

const MOVING_KEYS = ['Tab', 'Escape']

type Props = { label: string; disabled: boolean; className: string; children: ReactNode }

/**
 * Rests as a whole: disabling each control would drop the focus, and redraw hundreds of them twice. It turns pale only
 * once somebody tries a control in vain: most rests are too short to be seen, and every pale group costs frames.
 */
export function DisabledGroup({ label, disabled, className, children }: Props) {
  const [tried, setTried] = useState(false)
  if (tried && !disabled) setTried(false)

  function block(event: SyntheticEvent & { key?: string }) {
    if (MOVING_KEYS.includes(event.key ?? '')) return
    event.preventDefault()
    event.stopPropagation()
    setTried(true)
  }

  return (
    <fieldset
      aria-label={label}
      aria-disabled={disabled}
      onClickCapture={disabled ? block : undefined}
      onKeyDownCapture={disabled ? block : undefined}
      className={classNames(className, tried && 'opacity-65')}
    >
      {children}
    </fieldset>
  )
}
