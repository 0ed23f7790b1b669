import { useEffect, useMemo } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { sessionStore } from '#base/storage.ts'
import { WHATSAPP_RETURN_KEY } from '../../account/returnPath.ts'
import { isLinkToken } from '../linkToken.ts'

const PAGE = '/whatsapp-login'
const TOKEN_KEY = 'brivok.whatsapp-token'

function takeToken(fragment: string): { token: string | null; stored?: true } {
  try {
    if (!isLinkToken(fragment)) return { token: sessionStorage.getItem(TOKEN_KEY) }
    sessionStorage.setItem(TOKEN_KEY, fragment)
    sessionStorage.setItem(WHATSAPP_RETURN_KEY, PAGE)
    return { token: fragment, stored: true }
  } catch {
    // Without storage the address is the only place that keeps it.
    return { token: fragment }
  }
}

/** Moves the link's token from the address into the tab's storage, where it outlasts a sign-in. */
export function useWhatsappToken(): string | null {
  const { hash, state } = useLocation()
  const navigate = useNavigate()
  const { token, stored } = useMemo(() => takeToken(hash.slice(1)), [hash])
  useEffect(() => {
    if (stored) void navigate(PAGE, { replace: true, state })
  }, [stored, state, navigate])
  return token
}

export const forgetWhatsappReturn = () => sessionStore.remove(WHATSAPP_RETURN_KEY)

export function forgetWhatsappLink() {
  sessionStore.remove(TOKEN_KEY)
  forgetWhatsappReturn()
}
