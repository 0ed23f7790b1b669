import { useEffect, useMemo } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { sessionStore } from '#base/storage.ts'
import { WHATSAPP_RETURN_KEY } from '../../account/returnPath.ts'
import { isLinkToken } from '../linkToken.ts'

const PAGE = '/whatsapp-login'
const TOKEN_KEY = 'brivok.whatsapp-token'

/** Returns the link's token, and moves it from the URL to the tab's storage, where it survives a sign-in. */
export function useWhatsappToken(): string | null {
  const { hash, state } = useLocation()
  const navigate = useNavigate()
  const fragment = hash.slice(1)
  const token = useMemo(() => (isLinkToken(fragment) ? fragment : sessionStore.get(TOKEN_KEY)), [fragment])
  useEffect(() => {
    // If the storage is unavailable, leave the token in the URL.
    if (isLinkToken(fragment) && sessionStore.set(TOKEN_KEY, fragment)) void navigate(PAGE, { replace: true, state })
  }, [fragment, state, navigate])
  return token
}

const forgetReturnPage = () => sessionStore.remove(WHATSAPP_RETURN_KEY)

/** Remembers this page only while the user signs in. Otherwise the start page would always redirect to it. */
export function useReturnAfterSignIn(mustSignIn: boolean) {
  useEffect(() => void (mustSignIn ? sessionStore.set(WHATSAPP_RETURN_KEY, PAGE) : forgetReturnPage()), [mustSignIn])
}

export function forgetWhatsappLink() {
  sessionStore.remove(TOKEN_KEY)
  forgetReturnPage()
}
