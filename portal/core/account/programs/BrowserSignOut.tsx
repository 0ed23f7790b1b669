import { useState } from 'react'
import { useNavigate } from 'react-router'
import { useFocusAfterRest } from '#base/lostFocus.ts'
import { kitTexts } from '#locale/texts/kit.ts'
import { navTexts } from '#locale/texts/nav.ts'
import { textsIn } from '#locale/translate.ts'
import { apiClient } from '../../api/apiClient.ts'
import { isTypedElsewhere } from '../../otherTabs.ts'
import { AuthAlert, AuthNote } from '../shell/AuthControls.tsx'
import { AUTH_OUTLINE_CLASS } from '../shell/authClasses.ts'
import { useAccountForm } from '../useAccountForm.ts'

const t = textsIn('es', kitTexts, navTexts)

async function whatWouldBeLost() {
  // A session that has ended already, or cannot be reached, is the sign-out's business.
  const user = await apiClient.me().catch(() => undefined)
  if (user?.invitado) return t('nav.salir_prueba')
  return (await isTypedElsewhere()) ? t('leave.elsewhere') : ''
}

/**
 * Ends the session that this browser has kept since it let the program in: the next person at the computer would need no
 * password. It asks first where something would be lost.
 */
export function useBrowserSignOut(onSignedOut?: () => void) {
  const navigate = useNavigate()
  const [loss, setLoss] = useState('')
  const form = useAccountForm({
    initial: {},
    fallbackError: t('nav.salir_fallo'),
    async send() {
      const found = loss ? '' : await whatWouldBeLost()
      if (found) return setLoss(found)
      const { signOut } = await import('#kit/topbar/sessionChanges.ts')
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
  useFocusAfterRest(busy)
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
export function SharedComputer() {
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
