import { type SyntheticEvent, useEffect, useRef, useState } from 'react'
import { commonTexts } from '#locale/texts/common.ts'
import { type Translator, useTexts } from '#locale/translate.ts'

type Control = HTMLInputElement | HTMLTextAreaElement

const isControl = (element: EventTarget | null) =>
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
 * Why its control has stopped the form. The browser would tell in a bubble of its own, in the system's language, and at
 * the page's edge for a `Select`, whose checked field is hidden.
 */
export function useValidationMessage() {
  const t = useTexts(commonTexts)
  const [validationMessage, setValidationMessage] = useState('')
  const invalidControl = useRef<Control>(null)

  /** The value may also be set by the screen, which fires no event. */
  function revalidate() {
    if (!invalidControl.current) return
    const now = validationMessageOf(invalidControl.current, t)
    setValidationMessage(now)
    // A form that is emptied after its save must not complain again.
    if (!now) invalidControl.current = null
  }
  useEffect(revalidate)

  function onInvalid(event: SyntheticEvent<HTMLElement>) {
    const control = event.target
    if (!isControl(control)) return
    event.preventDefault()
    invalidControl.current = control
    setValidationMessage(validationMessageOf(control, t))
    const first = [...(control.form?.elements ?? [])].find((one) => isControl(one) && !one.validity.valid)
    // A list's value is held by a hidden control.
    const shown = control.tabIndex < 0 ? event.currentTarget.querySelector('button') : control
    if (first === control) shown?.focus()
  }

  return { validationMessage, onInvalid, onInput: revalidate }
}
