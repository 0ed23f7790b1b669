import { type ReactNode, useEffect, useRef } from 'react'
import { useFocusAfterViewChange } from '#base/lostFocus.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { KeepMounted } from '#kit/page/KeepMounted.tsx'
import { CloseIcon, PlusIcon } from '#locale/brivokUiIcons.ts'
import type { FormSwitch } from '../page/useOpenTabAndForm.ts'
import { closeFormOnEscape } from './closeFormOnEscape.ts'

type PanelProps = { form: FormSwitch; children: ReactNode }

function PanelCards({ form, children }: PanelProps) {
  const container = useRef<HTMLDivElement>(null)
  useEffect(() => {
    container.current?.querySelector<HTMLElement>('input, button')?.focus({ preventScroll: true })
    // On a phone, the form opens below the tiles, where the assistant would cover most of it, so scroll to the form.
    container.current?.scrollIntoView({ block: 'nearest' })
  }, [])
  return (
    <div
      ref={container}
      role="none"
      onKeyDown={closeFormOnEscape(form.close)}
      className="grid scroll-mt-36 gap-4 @3xl:auto-cols-fr @3xl:grid-flow-col print:hidden"
    >
      {children}
    </div>
  )
}

/** Shows one card, or two side by side. It takes focus when it opens, and keeps the typed text while it is closed. */
export function FormPanel({ form, children }: PanelProps) {
  return (
    <KeepMounted visible={form.open}>
      <PanelCards form={form}>{children}</PanelCards>
    </KeepMounted>
  )
}

type ToggleProps = {
  form: FormSwitch
  /** Whether another form of the toolbar is open. This button then looks less prominent. */
  isSecondary?: boolean
  children: string
}

/** Opens and closes a form. While a form is open, the form's submit button is the most prominent one. */
export function FormToggle({ form: { open, toggle }, isSecondary, children }: ToggleProps) {
  const button = useFocusAfterViewChange<HTMLButtonElement>(open)
  return (
    <ActionButton
      ref={button}
      type="button"
      variant={open || isSecondary ? 'outline' : 'dark'}
      aria-expanded={open}
      onClick={toggle}
    >
      {open ? <CloseIcon /> : <PlusIcon />}
      <span>{open ? 'Cerrar' : children}</span>
    </ActionButton>
  )
}
