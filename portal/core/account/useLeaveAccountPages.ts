import { useQueryClient } from '@tanstack/react-query'
import { useNavigate } from 'react-router'

/**
 * Returns a function that opens the next page after a sign-in, a sign-up or a new password. The cached data of the old
 * session is not used any more.
 */
export function useLeaveAccountPages() {
  const cache = useQueryClient()
  const navigate = useNavigate()
  return async (to: string, state?: unknown) => {
    cache.removeQueries({ type: 'inactive' })
    // Do not refetch yet. This page stays visible until the next screen has loaded, and would say that its link was
    // already used.
    await cache.invalidateQueries({ refetchType: 'none' })
    await navigate(to, { replace: true, state })
  }
}
