import { type SyntheticEvent, useEffect, useRef, useState } from 'react'
import { commonTexts } from '#locale/texts/common.ts'
import { type Translator, useTexts } from '#locale/translate.ts'

type Control = HTMLInputElement | HTMLTextAreaElement

const isInputOrTextarea = (element: EventTarget | null) =>
  element instanceof HTMLInputElement || element instanceof HTMLTextAreaElement

function validationMessageOf(control: Control, t: Translator<typeof commonTexts>): string {
  const { validity, title, type } = control
  if (validity.valid) return ''
  if (validity.customError) return control.validationMessage
  if (validity.valueMissing) return t('field.missing')
  if (validity.typeMismatch) return t(type === 'url' ? 'field.no_address' : 'field.no_email')
  if (validity.tooShort) return t('field.too_short', { n: control.minLength })
  return title || t('field.unreadable')
}

/**
 * Returns the message that says why a control is invalid. The browser's own bubble would be in the system's language,
 * and in the wrong place for a `Select`.
 */
export function useValidationMessage() {
  const t = useTexts(commonTexts)
  const [validationMessage, setValidationMessage] = useState('')
  const invalidControl = useRef<Control>(null)

  /** Checks the control again. Also called after every render, because a value set by the screen fires no event. */
  function revalidate() {
    if (!invalidControl.current) return
    const message = validationMessageOf(invalidControl.current, t)
    setValidationMessage(message)
    // Stop checking, so that a form that is cleared after saving does not show the message again.
    if (!message) invalidControl.current = null
  }
  useEffect(revalidate)

  function onInvalid(event: SyntheticEvent<HTMLElement>) {
    const control = event.target
    if (!isInputOrTextarea(control)) return
    event.preventDefault()
    invalidControl.current = control
    setValidationMessage(validationMessageOf(control, t))
    const first = [...(control.form?.elements ?? [])].find(
      (element) => isInputOrTextarea(element) && !element.validity.valid,
    )
    // The value of a `Select` is in a hidden input, so focus its button instead.
    const focusTarget = control.tabIndex < 0 ? event.currentTarget.querySelector('button') : control
    if (first === control) focusTarget?.focus()
  }

  return { validationMessage, onInvalid, onInput: revalidate }
}
