import { lazy, Suspense, useEffect, useState } from 'react'
import { Link, Navigate, useSearchParams } from 'react-router'
import { whenIdle } from '#base/whenIdle.ts'
import { authTexts } from '#locale/texts/auth.ts'
import { useTexts } from '#locale/translate.ts'
import type { TwoFactorPending } from '../api/accountRecords.ts'
import { apiClient } from '../api/apiClient.ts'
import type { AuthStatus } from '../api/sessionRecords.ts'
import { desktopBridge, mobileBridge } from '../desktopBridge.ts'
import { noticeFromQuery } from '../safeUrls.ts'
import { verifyEmailUrl } from './pageLanguage.ts'
import { clearNextUrl, pendingReturnPath, redirectToNextUrl, safeNextUrl } from './returnPath.ts'
import { AuthAlert, AuthLinkRow, AuthSubmit } from './shell/AuthControls.tsx'
import { AuthField } from './shell/AuthField.tsx'
import { AuthPlaceholder } from './shell/AuthPlaceholder.tsx'
import { AuthShell } from './shell/AuthShell.tsx'
import { AUTH_FORM_CLASS, AUTH_LINK_CLASS, AUTH_QUIET_LINK_CLASS } from './shell/authClasses.ts'
import { OAuthButtons } from './shell/OAuthButtons.tsx'
import { USERNAME_FIELD, useAccountForm, useSignOutReason } from './useAccountForm.ts'
import { useAuthStatus } from './useAuthStatus.ts'
import { useLeaveAccountPages } from './useLeaveAccountPages.ts'

/**
 * Leaves the portal for another page. Resolves only if the browser's back button returns here, so that the form stays
 * busy until this page is gone.
 */
function leavePortalFor(url: string): Promise<unknown> {
  clearNextUrl()
  location.assign(url)
  return new Promise((resolve) => addEventListener('pageshow', resolve, { once: true }))
}

function RedirectOutOfPortal({ to }: { to: string }) {
  useEffect(() => redirectToNextUrl(to), [to])
  return <AuthPlaceholder />
}

// Loaded on demand, because signed-in users download the entry module too, and do not need this.
const ProgramSignIn = lazy(async () => ({ default: (await import('./programs/ProgramSignIn.tsx')).ProgramSignIn }))
const importTwoStep = () => import('./two-step/TwoStepPage.tsx')
const TwoStepPage = lazy(async () => ({ default: (await importTwoStep()).TwoStepPage }))

/**
 * Loads the next pages while the user reads the form, so that they open at once, and also in a tab that was open during
 * an update of the server.
 */
const preloadNextPages = () =>
  Promise.allSettled([
    importTwoStep(),
    import('./SignupPage.tsx'),
    import('./ForgotPasswordPage.tsx'),
    import('./VerifyEmailPage.tsx'),
  ])

type FormProps = { oauth: AuthStatus['oauth']; next?: string; notice: string }

function PasswordSignIn({ oauth, next, notice }: FormProps) {
  const t = useTexts(authTexts)
  const leaveFor = useLeaveAccountPages()
  useEffect(() => whenIdle(preloadNextPages), [])
  const [twoStep, setTwoStep] = useState<TwoFactorPending>()
  const reason = useSignOutReason()
  const openPortal = () => (next ? leavePortalFor(next) : leaveFor(pendingReturnPath() ?? '/'))
  const form = useAccountForm({
    initial: { username: '', password: '' },
    initialError: notice,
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
        <OAuthButtons oauth={oauth} next={next} />
      </form>
      <div className="grid justify-items-center gap-2">
        <AuthLinkRow to="/signup">{t('auth.sin_cuenta')}</AuthLinkRow>
        <Link to={verifyEmailUrl(t.language)} className={`${AUTH_QUIET_LINK_CLASS} text-compact`}>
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
  return <PasswordSignIn oauth={status?.oauth} next={next} notice={noticeFromQuery(query.get('error'))} />
}
