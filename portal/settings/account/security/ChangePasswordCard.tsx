/*
 * Changes the user's password from a form with the current password and the new one typed twice.
 * All three inputs live in one state object, which is cleared only after the server accepts the
 * change. A mismatch between the two new entries is reported without sending a request. Typing a
 * new password also registers an unsaved change, so clearing the fields ends that too.
 */
import { type SubmitEvent, useState } from 'react'
import { apiClient } from '#core/api/apiClient.ts'
import { Button } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { useLeaveCheck } from '#kit/fields/useLeaveCheck.ts'
import { PasswordIcon } from '#locale/brivokUiIcons.ts'
import { accountTexts } from '#locale/texts/account.ts'
import { useTexts } from '#locale/translate.ts'
import { PaneCard } from '../../parts/PaneCard.tsx'

/**
 * Both the starting state and the state after a successful change. Its keys are the only names
 * that `inputProps` accepts.
 */
const EMPTY = { current: '', next: '', repeated: '' }
/**
 * Spread after `inputProps` on both new fields, so they share the minimum of 8 characters. The
 * current password has no minimum, so a shorter existing one can still be entered.
 */
const NEW_PASSWORD_PROPS = { autoComplete: 'new-password', minLength: 8 }

export function ChangePasswordCard({ username }: { username?: string }) {
  const t = useTexts(accountTexts)
  const action = useAction()
  const [typed, setTyped] = useState(EMPTY)
  // The current password does not count as a change, because a password manager may have filled it in.
  useLeaveCheck({ changed: typed.next + typed.repeated !== '' })
  // Gives the three inputs their common props and binds each to its own key in `typed`.
  const inputProps = (name: keyof typeof EMPTY) => ({
    type: 'password',
    required: true,
    value: typed[name],
    // Copies the other two values, because the state setter replaces the whole object instead of
    // merging into it.
    onChange: (text: string) => setTyped({ ...typed, [name]: text }),
  })

  function submit(event: SubmitEvent) {
    event.preventDefault()
    // The browser can check `required` and `minLength` but not whether two fields match, so that
    // is done here, before the action starts.
    if (typed.next !== typed.repeated) return action.showError(t('acc.mismatch'))
    // If the request fails, the line that clears the fields is not reached, and the user can try
    // again without retyping.
    async function change() {
      await apiClient.changePassword(typed.current, typed.next)
      setTyped(EMPTY)
    }
    // Refreshes the sessions as well, so that the list of sessions is read again after the
    // password changes.
    void action.run(change, {
      notice: t('acc.ok'),
      advice: t('acc.perhaps_changed'),
      safeToRepeat: true,
      refresh: ['auth-sessions'],
    })
  }

  return (
    <PaneCard mark={<PasswordIcon />} title={t('acc.change')}>
      <form onSubmit={submit} className="flex flex-col gap-3.5">
        {/* This hidden input tells a password manager which of its entries to update. */}
        <input hidden readOnly autoComplete="username" value={username ?? ''} />
        <Field label={t('acc.current')}>
          <TextInput {...inputProps('current')} autoComplete="current-password" />
        </Field>
        <Field label={t('acc.new')}>
          <TextInput {...inputProps('next')} {...NEW_PASSWORD_PROPS} placeholder={t('acc.min')} />
        </Field>
        <Field label={t('acc.repeat')}>
          <TextInput {...inputProps('repeated')} {...NEW_PASSWORD_PROPS} />
        </Field>
        <ActionLine error={action.error} notice={action.notice} />
        <Button type="submit" variant="dark" aria-disabled={action.busy} className="self-start">
          {t(action.busy ? 'acc.saving' : 'acc.save')}
        </Button>
      </form>
    </PaneCard>
  )
}
