import { authTexts } from '#locale/texts/auth.ts'
import { newPasswordTexts } from '#locale/texts/newPassword.ts'
import { useTexts } from '#locale/translate.ts'
import type { InviteInfo } from '../api/accountRecords.ts'
import { apiClient } from '../api/apiClient.ts'
import { NameAndEmailFields } from './NameAndEmailFields.tsx'
import { isLinkUsedOrExpired, OneTimeLink } from './OneTimeLink.tsx'
import { AuthAlert, AuthSubmit } from './shell/AuthControls.tsx'
import { AuthField } from './shell/AuthField.tsx'
import { AuthShell } from './shell/AuthShell.tsx'
import { AUTH_FORM_CLASS } from './shell/authClasses.ts'
import { signInAfterLostResponse } from './signInAfterLostResponse.ts'
import { NEW_PASSWORD_FIELD, useAccountForm } from './useAccountForm.ts'
import { useLeaveAccountPages } from './useLeaveAccountPages.ts'

function JoinForm({ token, org, role }: InviteInfo & { token: string }) {
  const t = useTexts(authTexts, newPasswordTexts)
  const leaveFor = useLeaveAccountPages()
  const form = useAccountForm({
    initial: { name: '', username: '', password: '' },
    fallbackError: t('auth.crear_error'),
    async send(account) {
      const wasApplied = signInAfterLostResponse(
        () => isLinkUsedOrExpired(apiClient.inviteInfo(token)),
        account.username,
        account.password,
      )
      const { two_factor } = await apiClient.acceptInvite(token, account, wasApplied)
      await leaveFor(two_factor ? '/login' : '/')
    },
  })
  return (
    <AuthShell title={t('auth.invite_titulo', { org })} subtitle={t('auth.invite_sub')}>
      <form className={AUTH_FORM_CLASS} onSubmit={form.submit}>
        <NameAndEmailFields field={form.field} />
        <AuthField
          {...form.field('password')}
          {...NEW_PASSWORD_FIELD}
          label={t('auth.clave')}
          placeholder={t('auth.clave_min')}
        />
        {role === 'admin' && <p className="text-muted">{t('auth.como_admin')}</p>}
        <AuthAlert text={form.error} />
        <AuthSubmit busy={form.busy}>{t(form.busy ? 'auth.entrando' : 'auth.unirse')}</AuthSubmit>
      </form>
    </AuthShell>
  )
}

export function InvitePage() {
  return (
    <OneTimeLink kind="invite" fetchInfo={apiClient.inviteInfo}>
      {({ org, role }, token) => <JoinForm token={token} org={org} role={role} />}
    </OneTimeLink>
  )
}
