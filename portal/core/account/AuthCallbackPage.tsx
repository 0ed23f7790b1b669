import { useLocation } from 'react-router'
import { asRecord } from '#base/values.ts'
import { AuthNote } from './shell/AuthControls.tsx'
import { AuthShell } from './shell/AuthShell.tsx'

const AUTHORIZED_TEXTS = {
  title: 'Podés volver a BRIVOK',
  subtitle: 'Confirmación enviada. La app va a abrir tu cuenta automáticamente.',
  note: 'Podés cerrar esta pestaña y seguir trabajando en la aplicación.',
}
const NOT_AUTHORIZED_TEXTS = {
  title: 'Ingresar a la aplicación',
  subtitle: 'Iniciá el acceso desde la aplicación de BRIVOK para conectar tu cuenta.',
  note: 'Si el acceso venció, volvé a tocar Iniciar sesión en la aplicación.',
}

/**
 * The last page of a sign-in to the desktop program or the mobile app. Shows success only if the portal itself has
 * navigated here with the state `authorized`, because anybody can write a URL.
 */
export function AuthCallbackPage() {
  const authorized = asRecord(useLocation().state).authorized === true
  const { note, ...heading } = authorized ? AUTHORIZED_TEXTS : NOT_AUTHORIZED_TEXTS
  return (
    <AuthShell {...heading}>
      <AuthNote>{note}</AuthNote>
    </AuthShell>
  )
}
