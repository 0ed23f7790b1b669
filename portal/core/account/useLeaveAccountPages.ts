import { useQueryClient } from '@tanstack/react-query'
import { useNavigate } from 'react-router'

/**
 * Returns a function that leaves an account page after the session has changed. Data that was cached for the old
 * session is not used any more.
 */
export function useLeaveAccountPages() {
  const cache = useQueryClient()
  const navigate = useNavigate()
  return async (to: string, state?: unknown) => {
    cache.removeQueries({ type: 'inactive' })
    // Do not refetch yet: the page would say that its own link was used while the next screen loads.
    await cache.invalidateQueries({ refetchType: 'none' })
    await navigate(to, { replace: true, state })
  }
}
