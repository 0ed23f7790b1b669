import { useState } from 'react'
import { useNavigate } from 'react-router'
import { useFocusAfterBusy } from '#base/lostFocus.ts'
import { retryableImport } from '../../retryableImport.ts'
import { AuthAlert, AuthNote } from '../shell/AuthControls.tsx'
import { AUTH_OUTLINE_CLASS } from '../shell/authClasses.ts'
import { useAccountForm } from '../useAccountForm.ts'

// Both bring the frame's code, which nobody waits for who only signs in.
const importDescribeUnsavedWork = retryableImport(() => import('./describeUnsavedWork.ts'))
const importSignOut = retryableImport(() => import('#kit/topbar/sessionChanges.ts'))

/**
 * Ends the session that this browser has kept since it let the program in: the next person at the computer would need no
 * password. It asks first where something would be lost.
 */
export function useBrowserSignOut(onSignedOut?: () => void) {
  const navigate = useNavigate()
  const [loss, setLoss] = useState('')
  const form = useAccountForm({
    initial: {},
    fallbackError: 'No pudimos cerrar la sesión: sigue abierta.',
    advice: 'Volvé a intentar: puede que siga abierta.',
    async send() {
      const found = loss ? '' : await (await importDescribeUnsavedWork()).describeUnsavedWork()
      if (found) return setLoss(found)
      const { signOut } = await importSignOut()
      await signOut()
      onSignedOut?.()
      // The frame clears away what belonged to the user, and leads on to the sign-in.
      await navigate('/', { replace: true })
    },
  })
  return { ...form, loss }
}

type Props = { signOut: ReturnType<typeof useBrowserSignOut>; children: string; className: string }

export function BrowserSignOut({ signOut: { busy, error, loss, submit }, children, className }: Props) {
  useFocusAfterBusy(busy)
  return (
    <>
      <AuthAlert text={error || loss} />
      <button type="button" disabled={busy} onClick={submit} className={className}>
        {loss ? 'Cerrar sesión igual' : children}
      </button>
    </>
  )
}

/** For the page that follows. */
export function SharedComputerNote() {
  const signOut = useBrowserSignOut()
  return (
    <>
      <AuthNote>Si otras personas usan esta computadora, cerrá también tu sesión acá.</AuthNote>
      <BrowserSignOut signOut={signOut} className={AUTH_OUTLINE_CLASS}>
        Cerrar sesión
      </BrowserSignOut>
    </>
  )
}
