import { useEffect, useState } from 'react'
import { useLocation, useNavigate } from 'react-router'

/** Returns the token in the URL's fragment, and removes it from the address bar and the history. */
export function useFragmentToken(): string {
  const { pathname, search, hash, state } = useLocation()
  const navigate = useNavigate()
  const [token, setToken] = useState(hash.slice(1))
  useEffect(() => {
    if (!hash) return
    // Pasting another link into this tab changes only the fragment and does not reload the page.
    setToken(hash.slice(1))
    void navigate({ pathname, search }, { replace: true, state })
  }, [pathname, search, hash, state, navigate])
  return token
}
