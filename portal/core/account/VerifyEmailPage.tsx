import { useEffect, useState } from 'react'
import { useLocation, useNavigate, useSearchParams } from 'react-router'
import { asRecord, asText } from '#base/values.ts'
import { apiClient } from '../api/apiClient.ts'
import { signupLanguage, verifyEmailUrl } from './pageLanguage.ts'
import { AuthLinkRow, AuthOutcome, AuthSubmit } from './shell/AuthControls.tsx'
import { AuthField } from './shell/AuthField.tsx'
import { AuthShell } from './shell/AuthShell.tsx'
import { AUTH_FORM_CLASS, AUTH_QUIET_LINK_CLASS } from './shell/authClasses.ts'
import { SIGNUP_TEXTS } from './signupTexts.ts'
import { useAccountForm } from './useAccountForm.ts'

/** Takes the token out of the address bar and the history; from then on it lives only in the page. */
function useFragmentToken(): string {
  const { pathname, search, hash, state } = useLocation()
  const navigate = useNavigate()
  const [token, setToken] = useState(hash.slice(1))
  useEffect(() => {
    if (!hash) return
    // A link pasted into the tab that waits for it changes only the fragment, and loads no page.
    setToken(hash.slice(1))
    void navigate({ pathname, search }, { replace: true, state })
  }, [pathname, search, hash, state, navigate])
  return token
}

function Verification({ token }: { token: string }) {
  const [query] = useSearchParams()
  const texts = SIGNUP_TEXTS[signupLanguage(query)]
  const form = useAccountForm({
    initial: { email: asText(asRecord(useLocation().state).email) },
    send: ({ email }) => (token ? apiClient.verifyEmail(token) : apiClient.resendVerification(email)),
  })
  const toLogin = <AuthLinkRow to="/login">{texts.verIngresar}</AuthLinkRow>

  if (token && form.sent) {
    return (
      <AuthShell title={texts.verListoTitulo} subtitle={texts.verListoSub}>
        {toLogin}
      </AuthShell>
    )
  }
  const action = token ? texts.verConfirmar : texts.verReenviar
  return (
    <AuthShell title={texts.verTitulo} subtitle={texts.verSub}>
      <form className={AUTH_FORM_CLASS} onSubmit={form.submit}>
        {!token && (
          <AuthField {...form.field('email')} label={texts.verCorreo} type="email" autoComplete="email" required />
        )}
        <AuthSubmit busy={form.busy}>{form.busy ? texts.verUnMomento : action}</AuthSubmit>
      </form>
      <AuthOutcome done={form.sent && texts.verReenviado} failure={form.error} />
      <div className="grid justify-items-center gap-2">
        {toLogin}
        {token && (
          <a href={verifyEmailUrl(query.get('idioma'))} className={`${AUTH_QUIET_LINK_CLASS} text-compact`}>
            {texts.verNuevo}
          </a>
        )}
      </div>
    </AuthShell>
  )
}

/** Opening the link confirms nothing, since mail scanners open links too: it takes a press of the button. */
export function VerifyEmailPage() {
  const token = useFragmentToken()
  return <Verification key={token} token={token} />
}
