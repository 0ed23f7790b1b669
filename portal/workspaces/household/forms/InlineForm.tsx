import { type ReactNode, useEffect, useId, useRef, useState } from 'react'
import { useReturnFocusToOpener } from '#base/lostFocus.ts'
import { ActionButton, Button } from '#core/ui/Button.tsx'
import { PlusIcon } from '#locale/brivokUiIcons.ts'
import { closeFormOnEscape } from '#workspaces/shared/forms/closeFormOnEscape.ts'
import { WriteButton } from '#workspaces/shared/forms/WriteButton.tsx'
import type { Writes } from '#workspaces/shared/page/useWrites.ts'

/**
 * Controls whether the form of a card is open. The control that opens it must have `openerId` as its id, and gets focus
 * back when the form closes.
 */
export function useInlineForm() {
  const openerId = useId()
  const [open, setOpen] = useState(false)
  return { openerId, open, setOpen, close: () => setOpen(false) }
}

type Form = ReturnType<typeof useInlineForm>

export const OpenFormButton = ({ form: { openerId, open, setOpen }, children }: { form: Form; children: string }) => (
  <ActionButton
    id={openerId}
    type="button"
    aria-expanded={open}
    onClick={() => setOpen(!open)}
    className="print:hidden"
  >
    <PlusIcon />
    {children}
  </ActionButton>
)

export type FormProps = { form: Form; writes: Writes }

type Props = FormProps & {
  label: string
  submitLabel?: string
  /**
   * Saves the form with `writes.run`. Its `name` must be the form's `openerId`, which is also the name of the submit
   * button.
   */
  onSubmit: () => unknown
  /** The `Field`s, in two columns, or four if there is space. */
  children: ReactNode
}

/**
 * A form inside a card. Render it only while `form.open`. Keep its draft outside, so that typed text is not lost when
 * the form closes.
 */
export function InlineForm({ form, label, writes, submitLabel = 'Guardar', ...props }: Props) {
  const { openerId, close } = form
  const element = useRef<HTMLFormElement>(null)
  useReturnFocusToOpener(() => document.getElementById(openerId))
  useEffect(() => {
    element.current?.querySelector('input')?.focus({ preventScroll: true })
    // The form's scroll margin keeps its buttons above the docked assistant.
    element.current?.scrollIntoView({ block: 'nearest' })
  }, [])
  return (
    <form
      ref={element}
      aria-label={label}
      onKeyDown={closeFormOnEscape(close)}
      onSubmit={(event) => {
        event.preventDefault()
        props.onSubmit()
      }}
      className="@container my-2 scroll-mt-24 scroll-mb-36 border-y bg-soft px-4.5 py-4 print:hidden"
    >
      <div className="grid @2xl:grid-cols-4 grid-cols-2 gap-3">{props.children}</div>
      <div className="mt-4 flex justify-end gap-2">
        <Button variant="ghost" onClick={close}>
          Cancelar
        </Button>
        <WriteButton type="submit" variant="dark" writes={writes} name={openerId}>
          {submitLabel}
        </WriteButton>
      </div>
    </form>
  )
}
