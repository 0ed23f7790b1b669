import { useEffect } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { publicOrigin } from '../safeUrls.ts'
import { ConfirmSignIn } from './programs/ConfirmSignIn.tsx'
import { isValidSignInRequest } from './programs/signInRequest.ts'
import { clearDesktopReturnPath, saveDesktopReturnPath } from './returnPath.ts'
import { AuthAlert, AuthNote } from './shell/AuthControls.tsx'
import { AuthPlaceholder } from './shell/AuthPlaceholder.tsx'
import { AuthShell } from './shell/AuthShell.tsx'
import { AUTH_OUTLINE_CLASS } from './shell/authClasses.ts'
import { useAuthStatus } from './useAuthStatus.ts'

/**
 * The page on which the user confirms that the desktop program or the mobile app may sign in. That program then gets
 * access to the account that is signed in to this browser.
 */
export function DesktopLoginPage() {
  const { search } = useLocation()
  const navigate = useNavigate()
  const { pending, status, failed, retry } = useAuthStatus()
  const query = new URLSearchParams(search)
  const request = {
    redirect_uri: query.get('redirect_uri') ?? '',
    state: query.get('state') ?? '',
    code_challenge: query.get('code_challenge') ?? '',
  }
  const valid = isValidSignInRequest(request, publicOrigin())
  const mustSignIn = valid && status !== undefined && !status.user

  // Remember this page only while the user signs in. Otherwise the start page would always redirect to it.
  useEffect(() => {
    if (!mustSignIn) return clearDesktopReturnPath()
    saveDesktopReturnPath(search)
    void navigate('/login', { replace: true })
  }, [mustSignIn, search, navigate])

  if (valid && pending) return <AuthPlaceholder />
  return (
    <AuthShell
      title="Ingresar a la aplicación"
      subtitle="Confirmá la cuenta que querés usar en la aplicación de BRIVOK."
    >
      {!valid && <AuthNote>Este acceso no es válido. Volvé a iniciar sesión desde la aplicación.</AuthNote>}
      {valid && !failed && (
        <ConfirmSignIn
          key={search}
          request={request}
          polls={query.get('return_mode') === 'poll'}
          username={status?.user?.username}
          onSessionLost={retry}
        />
      )}
      {valid && failed && (
        <>
          <AuthAlert text="No pudimos comprobar tu sesión. Volvé a intentar." />
          <button type="button" className={AUTH_OUTLINE_CLASS} onClick={() => retry()}>
            Volver a intentar
          </button>
        </>
      )}
    </AuthShell>
  )
}
