import { useQuery, useQueryClient } from '@tanstack/react-query'
import { authStatusQuery } from '../session.ts'

/**
 * The sign-in status for a page that redirects by it; none after a failure. A cached status from before a sign-in, or
 * one whose session may have ended since, counts as pending: acting on it would send two pages back and forth.
 */
export function useAuthStatus() {
  const cached = useQueryClient().getQueryState(authStatusQuery.queryKey)
  const mayBeOutdated = Boolean(cached?.isInvalidated || cached?.data?.user)
  const query = useQuery({ ...authStatusQuery, refetchOnMount: mayBeOutdated ? 'always' : true })
  const pending = query.isPending || (mayBeOutdated && query.isFetching && !query.isFetchedAfterMount)
  return {
    pending,
    failed: query.isError,
    status: pending || query.isError ? undefined : query.data,
    retry: query.refetch,
  }
}
