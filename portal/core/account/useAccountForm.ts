import { type ChangeEvent, type SyntheticEvent, useRef, useState } from 'react'
import { useLocation } from 'react-router'
import { ignoreDoubleClick } from '#base/clicks.ts'
import { asRecord, asText } from '#base/values.ts'
import { authTexts } from '#locale/texts/auth.ts'
import { useTexts } from '#locale/translate.ts'
import { errorMessage } from '../api/errors.ts'
import { runUserAction } from '../api/write.ts'

/** Attributes of two fields that several account pages have. */
export const USERNAME_FIELD = { type: 'email', autoComplete: 'username', required: true }
export const NEW_PASSWORD_FIELD = { type: 'password', autoComplete: 'new-password', required: true, minLength: 8 }

/** Returns the text that says why the user was sent to the sign-in page. */
export const useSignOutReason = () => asText(asRecord(useLocation().state).reason)

type Options<Values> = {
  initial: Values
  /** Sends the form. Its error is shown to the user, and the fields keep their values. */
  send: (values: Values) => Promise<unknown>
  initialError?: string
  fallbackError?: string
  /** The text that tells the user what to do after a lost response. Default: check the inbox or try to sign in. */
  advice?: string
}

export function useAccountForm<Values extends Record<string, string>>(options: Options<Values>) {
  const t = useTexts(authTexts)
  const [values, setValues] = useState(options.initial)
  const [error, setError] = useState(options.initialError ?? '')
  const [progress, setProgress] = useState<'idle' | 'busy' | 'sent'>('idle')
  // A second click can arrive before the button is rendered as disabled.
  const sending = useRef(false)

  const set = (change: Partial<Values>) => setValues((current) => ({ ...current, ...change }))

  async function submit(event: SyntheticEvent) {
    event.preventDefault()
    if (sending.current) return
    sending.current = true
    ignoreDoubleClick()
    setProgress('busy')
    setError('')
    try {
      await runUserAction(() => options.send(values))
      setProgress('sent')
    } catch (failure) {
      setError(errorMessage(failure, options.fallbackError, options.advice ?? t('auth.quizas')))
      setProgress('idle')
    } finally {
      sending.current = false
    }
  }

  return {
    values,
    error,
    busy: progress === 'busy',
    sent: progress === 'sent',
    set,
    clearError: () => setError(''),
    submit,
    field: (name: keyof Values & string) => ({
      name,
      value: values[name],
      onChange: ({ target }: ChangeEvent<HTMLInputElement | HTMLSelectElement | HTMLTextAreaElement>) =>
        set({ [name]: target.value } as Partial<Values>),
    }),
  }
}
