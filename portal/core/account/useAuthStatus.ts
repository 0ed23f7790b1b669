import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { lastUser, onUserChangeInOtherTab } from '../lastUser.ts'
import { authStatusQuery } from '../session.ts'

/**
 * Returns the sign-in status for pages that redirect depending on it. If the user may have signed in or out since the
 * status was cached, it counts as pending until it is refetched. Otherwise two pages could redirect to each other
 * forever.
 */
export function useAuthStatus() {
  const cached = useQueryClient().getQueryState(authStatusQuery.queryKey)
  const mayBeOutdated = Boolean(cached?.isInvalidated || cached?.data?.user)
  const query = useQuery({
    ...authStatusQuery,
    refetchOnMount: mayBeOutdated ? 'always' : true,
    // While the sign-in page shows new recovery codes, the user is already signed in. A refetch would report that, the
    // page would redirect, and the codes would be lost.
    refetchOnReconnect: ({ state }) => !state.data,
  })
  const { refetch } = query
  const hasUser = Boolean(query.data?.user)
  // A program or phone that the user allows on a page gets access to the account that is signed in at that moment. So
  // show the new user if another tab signs one in. After a sign-out, `lastUser()` is undefined.
  useEffect(
    () => (hasUser ? onUserChangeInOtherTab(() => void (lastUser() && refetch())) : undefined),
    [hasUser, refetch],
  )
  const pending = query.isPending || (mayBeOutdated && query.isFetching && !query.isFetchedAfterMount)
  return {
    pending,
    failed: query.isError,
    status: pending || query.isError ? undefined : query.data,
    retry: refetch,
  }
}
