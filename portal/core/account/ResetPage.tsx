import { newPasswordTexts } from '#locale/texts/newPassword.ts'
import { useTexts } from '#locale/translate.ts'
import { apiClient } from '../api/apiClient.ts'
import { isLinkUsedOrExpired, OneTimeLink } from './OneTimeLink.tsx'
import { AuthAlert, AuthSubmit } from './shell/AuthControls.tsx'
import { AuthField } from './shell/AuthField.tsx'
import { AuthShell } from './shell/AuthShell.tsx'
import { AUTH_FORM_CLASS } from './shell/authClasses.ts'
import { signInAfterLostResponse } from './signInAfterLostResponse.ts'
import { NEW_PASSWORD_FIELD, useAccountForm } from './useAccountForm.ts'
import { useLeaveAccountPages } from './useLeaveAccountPages.ts'

function NewPasswordForm({ token, username }: { token: string; username: string }) {
  const t = useTexts(newPasswordTexts)
  const leaveFor = useLeaveAccountPages()
  const form = useAccountForm({
    initial: { password: '', repeated: '' },
    fallbackError: t('auth.reset_error'),
    async send({ password, repeated }) {
      if (password !== repeated) throw new Error(t('auth.no_coinciden'))
      const wasApplied = signInAfterLostResponse(
        () => isLinkUsedOrExpired(apiClient.resetInfo(token)),
        username,
        password,
      )
      const { two_factor } = await apiClient.acceptReset(token, password, wasApplied)
      await leaveFor(two_factor ? '/login' : '/')
    },
  })
  const password = { ...NEW_PASSWORD_FIELD, placeholder: t('auth.clave_min') }
  return (
    <AuthShell title={t('auth.nueva_clave')} subtitle={t('auth.reset_sub', { username })}>
      <form className={AUTH_FORM_CLASS} onSubmit={form.submit}>
        {/* Tells a password manager whose password is changing. */}
        <input hidden readOnly name="username" autoComplete="username" value={username} />
        <AuthField {...form.field('password')} {...password} label={t('auth.clave_nueva')} autoFocus />
        <AuthField {...form.field('repeated')} {...password} label={t('auth.repetir')} />
        <AuthAlert text={form.error} />
        <AuthSubmit busy={form.busy}>{t(form.busy ? 'auth.guardando' : 'auth.guardar_entrar')}</AuthSubmit>
      </form>
    </AuthShell>
  )
}

export function ResetPage() {
  return (
    <OneTimeLink kind="reset" fetchInfo={apiClient.resetInfo}>
      {({ username }, token) => <NewPasswordForm token={token} username={username} />}
    </OneTimeLink>
  )
}
