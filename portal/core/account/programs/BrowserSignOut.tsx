import { useState } from 'react'
import { useNavigate } from 'react-router'
import { useFocusAfterBusy } from '#base/lostFocus.ts'
import { retryableImport } from '../../retryableImport.ts'
import { AuthAlert, AuthNote } from '../shell/AuthControls.tsx'
import { AUTH_OUTLINE_CLASS } from '../shell/authClasses.ts'
import { useAccountForm } from '../useAccountForm.ts'

// Loaded on demand: both need the frame's code, for which a user who only signs in should not have to wait.
const importDescribeUnsavedWork = retryableImport(() => import('./describeUnsavedWork.ts'))
const importSignOut = retryableImport(() => import('#kit/topbar/sessionChanges.ts'))

/**
 * Signs out in this browser after it has confirmed a program's sign-in. Otherwise the next person at this computer
 * could use the account without a password. Asks first if unsaved work would be lost.
 */
export function useBrowserSignOut(onSignedOut?: () => void) {
  const navigate = useNavigate()
  const [loss, setLoss] = useState('')
  const form = useAccountForm({
    initial: {},
    fallbackError: 'No pudimos cerrar la sesión: sigue abierta.',
    advice: 'Quizás la sesión sigue abierta. Volvé a intentar.',
    async send() {
      const found = loss ? '' : await (await importDescribeUnsavedWork()).describeUnsavedWork()
      if (found) return setLoss(found)
      const { signOut } = await importSignOut()
      await signOut()
      onSignedOut?.()
      // The frame deletes the user's data and then shows the sign-in page.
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
        {loss ? 'Cerrar sesión de todos modos' : children}
      </button>
    </>
  )
}

/** Suggests signing out in this browser, after it has confirmed a program's sign-in. */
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
