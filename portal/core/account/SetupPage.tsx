import { Navigate } from 'react-router'
import { authTexts } from '#locale/texts/auth.ts'
import { newPasswordTexts } from '#locale/texts/newPassword.ts'
import { useTexts } from '#locale/translate.ts'
import { apiClient } from '../api/apiClient.ts'
import { NameAndEmailFields } from './NameAndEmailFields.tsx'
import { AuthAlert, AuthSubmit } from './shell/AuthControls.tsx'
import { AuthField } from './shell/AuthField.tsx'
import { AuthPlaceholder } from './shell/AuthPlaceholder.tsx'
import { AuthShell } from './shell/AuthShell.tsx'
import { AUTH_FORM_CLASS } from './shell/authClasses.ts'
import { signInAfterLostResponse } from './signInAfterLostResponse.ts'
import { NEW_PASSWORD_FIELD, useAccountForm } from './useAccountForm.ts'
import { useAuthStatus } from './useAuthStatus.ts'
import { useLeaveAccountPages } from './useLeaveAccountPages.ts'

/** Creates the first company and its administrator on a server that has no account yet. */
export function SetupPage() {
  const t = useTexts(authTexts, newPasswordTexts)
  const { pending, status } = useAuthStatus()
  const leaveFor = useLeaveAccountPages()
  const form = useAccountForm({
    initial: { org: '', name: '', username: '', password: '', repeated: '' },
    fallbackError: t('auth.crear_error'),
    async send({ repeated, ...account }) {
      if (account.password !== repeated) throw new Error(t('auth.no_coinciden'))
      const isSetUp = async () => !(await apiClient.authStatus()).setup_required
      await apiClient.setup(account, signInAfterLostResponse(isSetUp, account.username, account.password))
      await leaveFor('/')
    },
  })

  if (pending) return <AuthPlaceholder />
  if (status && !status.setup_required) return <Navigate to={status.user ? '/' : '/login'} replace />
  const password = { ...NEW_PASSWORD_FIELD, placeholder: t('auth.clave_min') }
  return (
    <AuthShell title={t('auth.setup_titulo')} subtitle={t('auth.setup_sub')}>
      <form className={AUTH_FORM_CLASS} onSubmit={form.submit}>
        <AuthField
          {...form.field('org')}
          label={t('auth.empresa')}
          placeholder={t('auth.empresa_ph')}
          autoComplete="organization"
          required
        />
        <NameAndEmailFields field={form.field} />
        <AuthField {...form.field('password')} {...password} label={t('auth.clave')} />
        <AuthField {...form.field('repeated')} {...password} label={t('auth.repetir')} />
        <AuthAlert text={form.error} />
        <AuthSubmit busy={form.busy}>{t(form.busy ? 'auth.creando' : 'auth.crear_entrar')}</AuthSubmit>
      </form>
    </AuthShell>
  )
}
