import { useLocation, useNavigate } from 'react-router'

/** Gives the function that takes one parameter out of the page's address and leaves no history entry. */
export function useRemoveParameter(name: string): () => void {
  const navigate = useNavigate()
  const { pathname, search, hash, state } = useLocation()
  return () => {
    const query = new URLSearchParams(search)
    if (!query.has(name)) return
    query.delete(name)
    void navigate({ pathname, search: query.toString(), hash }, { replace: true, state })
  }
}
