import { useLocation, useSearchParams } from 'react-router'
import { asRecord, asText } from '#base/values.ts'
import { apiClient } from '../api/apiClient.ts'
import { emailVerificationUrl, PAGE_LOCALES, signupLanguage } from './pageLanguage.ts'
import { AuthFormResult, AuthLinkRow, AuthSubmit } from './shell/AuthControls.tsx'
import { AuthField } from './shell/AuthField.tsx'
import { AuthShell } from './shell/AuthShell.tsx'
import { AUTH_FORM_CLASS, AUTH_QUIET_LINK_CLASS } from './shell/authClasses.ts'
import { SIGNUP_TEXTS } from './signupTexts.ts'
import { useAccountForm } from './useAccountForm.ts'
import { useFragmentToken } from './useFragmentToken.ts'

function VerifyEmailForm({ token }: { token: string }) {
  const { state } = useLocation()
  const [query] = useSearchParams()
  const language = signupLanguage(query)
  const texts = SIGNUP_TEXTS[language]
  const lang = PAGE_LOCALES[language]
  const form = useAccountForm({
    // The email address that the user typed on the sign-up page.
    initial: { email: asText(asRecord(state).email) },
    advice: texts.quizas,
    send: ({ email }) => (token ? apiClient.verifyEmail(token) : apiClient.resendVerification(email)),
  })
  const toLogin = <AuthLinkRow to="/login">{texts.verIngresar}</AuthLinkRow>

  if (token && form.sent) {
    return (
      <AuthShell title={texts.verListoTitulo} subtitle={texts.verListoSub} lang={lang}>
        {toLogin}
      </AuthShell>
    )
  }
  const action = token ? texts.verConfirmar : texts.verReenviar
  return (
    <AuthShell title={texts.verTitulo} subtitle={token ? texts.verSubEnlace : texts.verSub} lang={lang}>
      <form className={AUTH_FORM_CLASS} onSubmit={form.submit}>
        {!token && (
          <AuthField {...form.field('email')} label={texts.verCorreo} type="email" autoComplete="email" required />
        )}
        <AuthSubmit busy={form.busy}>{form.busy ? texts.verUnMomento : action}</AuthSubmit>
      </form>
      <AuthFormResult done={form.sent && texts.verReenviado} failure={form.error} />
      <div className="grid justify-items-center gap-2">
        {toLogin}
        {token && (
          <a href={emailVerificationUrl(query.get('idioma'))} className={`${AUTH_QUIET_LINK_CLASS} text-compact`}>
            {texts.verNuevo}
          </a>
        )}
      </div>
    </AuthShell>
  )
}

/** Confirms an email address. The user must click the button, because mail scanners open links too. */
export function VerifyEmailPage() {
  const token = useFragmentToken()
  return <VerifyEmailForm key={token} token={token} />
}
