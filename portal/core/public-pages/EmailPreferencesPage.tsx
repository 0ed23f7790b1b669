import { AuthAlert, AuthFormResult, AuthLinkRow, AuthSubmit } from '../account/shell/AuthControls.tsx'
import { AUTH_FORM_CLASS } from '../account/shell/authClasses.ts'
import { useAccountForm } from '../account/useAccountForm.ts'
import { useFragmentToken } from '../account/useFragmentToken.ts'
import { apiClient } from '../api/apiClient.ts'
import { isLinkToken } from './linkToken.ts'
import { SingleCardPage, SmallPrint } from './SingleCardPage.tsx'

function UnsubscribeForm({ token }: { token: string }) {
  const form = useAccountForm({
    initial: {},
    advice: 'Podés volver a intentar.',
    send: () => apiClient.unsubscribeWelcomeEmails(token),
  })
  const valid = isLinkToken(token)
  return (
    <SingleCardPage
      title={form.sent ? 'Guardamos tu preferencia' : 'Tus correos de BRIVOK AI'}
      description={
        form.sent
          ? 'Dejamos de enviarte los correos de bienvenida y ayuda.'
          : 'Podés dejar de recibir los correos de bienvenida y ayuda cuando quieras.'
      }
    >
      <SmallPrint>Los correos para confirmar tu cuenta, recuperar el acceso y protegerla siguen activos.</SmallPrint>
      {!valid && <AuthAlert text="Abrí el enlace que aparece al pie de un correo de bienvenida." />}
      {valid && !form.sent && (
        <form className={AUTH_FORM_CLASS} onSubmit={form.submit}>
          <AuthSubmit busy={form.busy}>{form.busy ? 'Guardando…' : 'Dejar de recibir estos correos'}</AuthSubmit>
          <AuthAlert text={form.error} />
        </form>
      )}
      <AuthFormResult done={form.sent && 'Tu cuenta sigue disponible.'} />
      <AuthLinkRow to="/login">Entrar a BRIVOK AI</AuthLinkRow>
    </SingleCardPage>
  )
}

/** Stops the welcome emails. The user must click the button, because mail scanners open links too. */
export function EmailPreferencesPage() {
  const token = useFragmentToken()
  return <UnsubscribeForm key={token} token={token} />
}
