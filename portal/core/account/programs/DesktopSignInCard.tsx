import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { ArrowPathIcon, OpenExternalIcon } from '#locale/brivokUiIcons.ts'
import { desktopBridge } from '../../desktopBridge.ts'
import { authStatusQuery } from '../../session.ts'
import { Button } from '../../ui/Button.tsx'
import { AuthAlert } from '../shell/AuthControls.tsx'
import { useSignOutReason } from '../useAccountForm.ts'
import { PROGRAM_BUTTON_CLASS, ProgramSignInFrame, type SignInProgress } from './ProgramSignInFrame.tsx'
import { SignInCode } from './SignInCode.tsx'

/** The sign-in page of the desktop program. The main process does the sign-in, and then reloads the portal. */
export function DesktopSignInCard() {
  const bridge = desktopBridge()
  const [progress, setProgress] = useState<SignInProgress>({ state: 'idle' })
  const waiting = progress.state === 'waiting'
  // The user may have signed in through another window of the program, so refetch when this window gets the focus.
  // Without `enabled`, a failed first request would be repeated forever, because every request remounts this card.
  useQuery({ ...authStatusQuery, enabled: ({ state }) => state.data !== undefined, refetchOnWindowFocus: 'always' })

  async function signIn() {
    setProgress({ state: 'waiting' })
    const stopListening = bridge?.subscribeSignInCode?.((code) => setProgress({ state: 'waiting', code }))
    try {
      await bridge?.signIn?.()
      setProgress({ state: 'idle' })
    } catch {
      setProgress({ state: 'failed' })
    } finally {
      stopListening?.()
    }
  }

  return (
    <ProgramSignInFrame
      title="Tu espacio de trabajo"
      description={useSignOutReason() || 'Ingresá con tu cuenta para seguir con tus conversaciones y documentos.'}
      footnote="Tu cuenta de BRIVOK, también en tu PC."
    >
      <Button variant="dark" autoFocus className={PROGRAM_BUTTON_CLASS} disabled={waiting} onClick={signIn}>
        {waiting ? <ArrowPathIcon className="motion-safe:animate-spin" /> : <OpenExternalIcon />}
        <span>{waiting ? 'Esperando tu confirmación' : 'Iniciar sesión'}</span>
      </Button>
      <div role="status" className="grid gap-4 text-compact text-muted">
        {waiting && progress.code && (
          <SignInCode label="El navegador tiene que mostrar este código" code={progress.code} />
        )}
        <p>
          {waiting
            ? 'Confirmá el ingreso en el navegador. Tu cuenta se abrirá acá automáticamente.'
            : 'Se abre tu navegador para ingresar o crear una cuenta.'}
        </p>
      </div>
      {waiting && bridge?.cancelSignIn && (
        <Button variant="ghost" className="justify-self-center" onClick={() => void bridge.cancelSignIn?.()}>
          Cancelar
        </Button>
      )}
      {progress.state === 'failed' && (
        <AuthAlert text="No se completó el ingreso. Volvé a abrir el navegador e intentá otra vez." />
      )}
    </ProgramSignInFrame>
  )
}
