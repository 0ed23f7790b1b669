import { type ReactNode, type SyntheticEvent, useState } from 'react'
import { classNames } from '#core/ui/classNames.ts'

const ALLOWED_KEYS = ['Tab', 'Escape']

type Props = { label: string; disabled: boolean; className: string; children: ReactNode }

/**
 * Disables a group of controls without the `disabled` attribute, which would take the focus away and re-render hundreds
 * of controls. The group turns pale only if the user tries to use it: it is usually disabled very briefly, and fading
 * it slows down the page.
 */
export function DisabledGroup({ label, disabled, className, children }: Props) {
  const [wasTried, setWasTried] = useState(false)
  if (wasTried && !disabled) setWasTried(false)

  function block(event: SyntheticEvent & { key?: string }) {
    if (ALLOWED_KEYS.includes(event.key ?? '')) return
    event.preventDefault()
    event.stopPropagation()
    setWasTried(true)
  }

  return (
    <fieldset
      aria-label={label}
      aria-disabled={disabled}
      onClickCapture={disabled ? block : undefined}
      onKeyDownCapture={disabled ? block : undefined}
      className={classNames(className, wasTried && 'opacity-65')}
    >
      {children}
    </fieldset>
  )
}
