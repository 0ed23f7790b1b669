import { useLocation, useNavigate } from 'react-router'

/** Returns a function that removes one parameter from the page's URL, without a new history entry. */
export function useRemoveUrlParameter(name: string): () => void {
  const navigate = useNavigate()
  const { pathname, search, hash, state } = useLocation()
  return () => {
    const query = new URLSearchParams(search)
    if (!query.has(name)) return
    query.delete(name)
    void navigate({ pathname, search: query.toString(), hash }, { replace: true, state })
  }
}
