import { lazy, Suspense, useEffect, useState } from 'react'
import { Link, Navigate, useSearchParams } from 'react-router'
import { runWhenIdle } from '#base/runWhenIdle.ts'
import { authTexts } from '#locale/texts/auth.ts'
import { useTexts } from '#locale/translate.ts'
import type { TwoFactorPending } from '../api/accountRecords.ts'
import { apiClient } from '../api/apiClient.ts'
import type { AuthStatus } from '../api/sessionRecords.ts'
import { desktopBridge, mobileBridge } from '../desktopBridge.ts'
import { messageFromUrl } from '../messageFromUrl.ts'
import { emailVerificationUrl } from './pageLanguage.ts'
import { pendingReturnPath, redirectToNextUrl, safeNextUrl } from './returnPath.ts'
import { AuthAlert, AuthLinkRow, AuthSubmit } from './shell/AuthControls.tsx'
import { AuthField } from './shell/AuthField.tsx'
import { AuthPlaceholder } from './shell/AuthPlaceholder.tsx'
import { AuthShell } from './shell/AuthShell.tsx'
import { AUTH_FORM_CLASS, AUTH_LINK_CLASS, AUTH_QUIET_LINK_CLASS } from './shell/authClasses.ts'
import { OAuthButtons } from './shell/OAuthButtons.tsx'
import { USERNAME_FIELD, useAccountForm, useSignOutReason } from './useAccountForm.ts'
import { useAuthStatus } from './useAuthStatus.ts'
import { useLeaveAccountPages } from './useLeaveAccountPages.ts'

function RedirectOutOfPortal({ to }: { to: string }) {
  useEffect(() => void redirectToNextUrl(to), [to])
  return <AuthPlaceholder />
}

// Load these pages on demand. Signed-in users download this file too, but do not need them.
const ProgramSignIn = lazy(async () => ({ default: (await import('./programs/ProgramSignIn.tsx')).ProgramSignIn }))
const importTwoStepPage = () => import('./two-step/TwoStepPage.tsx')
const TwoStepPage = lazy(async () => ({ default: (await importTwoStepPage()).TwoStepPage }))

/**
 * Loads the next pages while the user reads the form. They then open at once, even if an update of the server has
 * deleted their files.
 */
const preloadNextPages = () =>
  Promise.allSettled([
    importTwoStepPage(),
    import('./SignupPage.tsx'),
    import('./ForgotPasswordPage.tsx'),
    import('./VerifyEmailPage.tsx'),
  ])

type FormProps = { oauth: AuthStatus['oauth']; next?: string; urlMessage: string | null }

function PasswordSignIn({ oauth, next, urlMessage }: FormProps) {
  const t = useTexts(authTexts)
  const leaveFor = useLeaveAccountPages()
  useEffect(() => runWhenIdle(preloadNextPages), [])
  const [twoStep, setTwoStep] = useState<TwoFactorPending>()
  const reason = useSignOutReason()
  const openPortal = () => (next ? redirectToNextUrl(next) : leaveFor(pendingReturnPath() ?? '/'))
  const form = useAccountForm({
    initial: { username: '', password: '' },
    initialError: urlMessage ? messageFromUrl(urlMessage) || t('auth.login_error') : '',
    fallbackError: t('auth.login_error'),
    async send({ username, password }): Promise<unknown> {
      const { two_factor } = await apiClient.login(username, password)
      if (!two_factor) return openPortal()
      setTwoStep(two_factor)
      form.set({ password: '' })
    },
  })

  if (twoStep) {
    return (
      <Suspense fallback={<AuthPlaceholder />}>
        <TwoStepPage {...twoStep} onDone={openPortal} onBack={() => setTwoStep(undefined)} />
      </Suspense>
    )
  }
  return (
    <AuthShell title={t('auth.login_titulo')} subtitle={reason || t('auth.login_sub')}>
      <form className={AUTH_FORM_CLASS} onSubmit={form.submit}>
        <AuthField
          {...form.field('username')}
          {...USERNAME_FIELD}
          label={t('auth.usuario')}
          placeholder={t('auth.usuario_ph')}
          autoFocus
        />
        <AuthField
          {...form.field('password')}
          label={t('auth.clave')}
          labelRight={
            <Link to="/forgot-password" className={AUTH_LINK_CLASS}>
              {t('auth.olvido')}
            </Link>
          }
          type="password"
          placeholder="••••••••"
          autoComplete="current-password"
          required
        />
        <AuthAlert text={form.error} />
        <AuthSubmit busy={form.busy}>{t(form.busy ? 'auth.ingresando' : 'auth.ingresar')}</AuthSubmit>
        <OAuthButtons oauth={oauth} next={next} clearPasswords={() => form.set({ password: '' })} />
      </form>
      <div className="grid justify-items-center gap-2">
        <AuthLinkRow to="/signup">{t('auth.sin_cuenta')}</AuthLinkRow>
        <Link to={emailVerificationUrl(t.language)} className={`${AUTH_QUIET_LINK_CLASS} text-compact`}>
          {t('auth.confirmar_correo')}
        </Link>
      </div>
    </AuthShell>
  )
}

export function LoginPage() {
  const [query] = useSearchParams()
  const { pending, status } = useAuthStatus()
  const next = safeNextUrl(query.get('next'))

  if (pending) return <AuthPlaceholder />
  if (status?.setup_required) return <Navigate to="/setup" replace />
  if (status?.user) return next ? <RedirectOutOfPortal to={next} /> : <Navigate to="/" replace />
  if (mobileBridge() || desktopBridge()) {
    return (
      <Suspense fallback={<AuthPlaceholder />}>
        <ProgramSignIn />
      </Suspense>
    )
  }
  return <PasswordSignIn oauth={status?.oauth} next={next} urlMessage={query.get('error')} />
}
