import { Link } from 'react-router'
import { AuthAlert, AuthLinkRow } from '../../account/shell/AuthControls.tsx'
import { AUTH_SUBMIT_CLASS } from '../../account/shell/authClasses.ts'
import { useAuthStatus } from '../../account/useAuthStatus.ts'
import { ConfirmLink } from './ConfirmLink.tsx'
import { useReturnAfterSignIn, useWhatsappToken } from './useWhatsappToken.ts'
import { WhatsappCard } from './WhatsappCard.tsx'

const NOTICE_CLASS = 'rounded-card bg-soft px-4 py-3'

export function WhatsappLinkPage() {
  const token = useWhatsappToken()
  const { pending, failed, status } = useAuthStatus()
  useReturnAfterSignIn(Boolean(token) && !status?.user)

  if (!token) {
    return (
      <WhatsappCard>
        <p className={NOTICE_CLASS}>Este enlace no está disponible. Escribinos por WhatsApp para pedir uno nuevo.</p>
      </WhatsappCard>
    )
  }
  if (pending) {
    return (
      <WhatsappCard>
        <p role="status" className={`${NOTICE_CLASS} animate-pulse`}>
          Comprobando tu cuenta…
        </p>
      </WhatsappCard>
    )
  }
  if (failed) {
    return (
      <WhatsappCard>
        <AuthAlert text="No pudimos comprobar tu cuenta. Volvé a intentar." />
      </WhatsappCard>
    )
  }
  // Remount if the link or the account changes, because a code is valid only for one link and one account.
  if (status?.user) return <ConfirmLink key={`${token} ${status.user.username}`} token={token} user={status.user} />
  return (
    <WhatsappCard>
      <Link to="/login" className={AUTH_SUBMIT_CLASS}>
        Iniciar sesión
      </Link>
      <AuthLinkRow to="/signup">Crear una cuenta</AuthLinkRow>
      <p className="text-center text-compact text-muted">Tu contraseña se ingresa únicamente en esta web.</p>
    </WhatsappCard>
  )
}
