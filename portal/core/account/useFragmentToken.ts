import { useEffect, useState } from 'react'
import { useLocation, useNavigate } from 'react-router'

/** Takes the token out of the address bar and the history; from then on it lives only in the page. */
export function useFragmentToken(): string {
  const { pathname, search, hash, state } = useLocation()
  const navigate = useNavigate()
  const [token, setToken] = useState(hash.slice(1))
  useEffect(() => {
    if (!hash) return
    // A link pasted into the tab that waits for it changes only the fragment, and loads no page.
    setToken(hash.slice(1))
    void navigate({ pathname, search }, { replace: true, state })
  }, [pathname, search, hash, state, navigate])
  return token
}
