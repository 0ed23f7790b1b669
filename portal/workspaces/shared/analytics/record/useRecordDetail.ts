import { useQuery } from '@tanstack/react-query'
import { use } from 'react'
import type { CacheKey } from '#core/cacheKeys.ts'
import { PreviewContext } from '../Workspace.tsx'

/** Fetches the details of an open row, for `RecordPanel`. In a preview, no request is sent. */
export function useRecordDetail<Detail>(
  queryKey: CacheKey,
  fetch: (signal: AbortSignal) => Promise<Detail>,
  staleTime = 60_000,
) {
  return useQuery({
    queryKey,
    queryFn: ({ signal }) => fetch(signal),
    enabled: !use(PreviewContext),
    staleTime,
  })
}
