import { useQueryClient } from '@tanstack/react-query'
import { useNavigate } from 'react-router'

/** Leaves an account page after the session has changed, taking nothing along that was read under the old one. */
export function useLeaveAccountPages() {
  const cache = useQueryClient()
  const navigate = useNavigate()
  return async (to: string, state?: unknown) => {
    cache.removeQueries({ type: 'inactive' })
    // Asked again now, the page's own link would show as used up while the next screen loads.
    await cache.invalidateQueries({ refetchType: 'none' })
    await navigate(to, { replace: true, state })
  }
}
