import { useEffect, useMemo } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { sessionStore } from '#base/storage.ts'
import { WHATSAPP_RETURN_KEY } from '../../account/returnPath.ts'
import { isLinkToken } from '../linkToken.ts'

const PAGE = '/whatsapp-login'
const TOKEN_KEY = 'brivok.whatsapp-token'

/** Moves the link's token from the address into the tab's storage, where it outlasts a sign-in. */
export function useWhatsappToken(): string | null {
  const { hash, state } = useLocation()
  const navigate = useNavigate()
  const fragment = hash.slice(1)
  const token = useMemo(() => (isLinkToken(fragment) ? fragment : sessionStore.get(TOKEN_KEY)), [fragment])
  useEffect(() => {
    // Without storage the address is the only place that keeps it.
    if (isLinkToken(fragment) && sessionStore.set(TOKEN_KEY, fragment)) void navigate(PAGE, { replace: true, state })
  }, [fragment, state, navigate])
  return token
}

const forgetReturn = () => sessionStore.remove(WHATSAPP_RETURN_KEY)

/** Kept for the sign-in alone: left behind, it would lead the tab here from the start page for ever. */
export function useReturnAfterSignIn(mustSignIn: boolean) {
  useEffect(() => void (mustSignIn ? sessionStore.set(WHATSAPP_RETURN_KEY, PAGE) : forgetReturn()), [mustSignIn])
}

export function forgetWhatsappLink() {
  sessionStore.remove(TOKEN_KEY)
  forgetReturn()
}
