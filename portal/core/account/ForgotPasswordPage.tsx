import { apiClient } from '../api/apiClient.ts'
import { AuthFormResult, AuthLinkRow, AuthSubmit } from './shell/AuthControls.tsx'
import { AuthField } from './shell/AuthField.tsx'
import { AuthShell } from './shell/AuthShell.tsx'
import { AUTH_FORM_CLASS } from './shell/authClasses.ts'
import { useAccountForm } from './useAccountForm.ts'

/** The same text for every address, so that the page does not reveal who has an account. */
const SENT = 'Si corresponde, vas a recibir un correo con los próximos pasos.'

export function ForgotPasswordPage() {
  const form = useAccountForm({
    initial: { email: '' },
    send: ({ email }) => apiClient.forgotPassword(email),
  })
  return (
    <AuthShell
      title="Recuperá tu acceso"
      subtitle="Te vamos a enviar un enlace para elegir una contraseña nueva."
      lang="es"
    >
      <form className={AUTH_FORM_CLASS} onSubmit={form.submit}>
        <AuthField
          {...form.field('email')}
          label="Correo electrónico"
          type="email"
          autoComplete="email"
          autoFocus
          required
        />
        <AuthSubmit busy={form.busy}>{form.busy ? 'Un momento…' : 'Enviar enlace'}</AuthSubmit>
      </form>
      <AuthFormResult done={form.sent && SENT} failure={form.error} />
      <AuthLinkRow to="/login">Volver a iniciar sesión</AuthLinkRow>
    </AuthShell>
  )
}
