import { useQuery } from '@tanstack/react-query'
import { use } from 'react'
import { isRecord } from '#base/values.ts'
import { UnexpectedAnswer } from '#core/api/errors.ts'
import type { CacheKey } from '#core/cacheKeys.ts'
import { PreviewContext } from '../Workspace.tsx'

/** The whole record of an open row, for `RecordPanel`. An empty answer is a failure; a preview asks nothing. */
export function useRecord<Detail>(
  queryKey: CacheKey,
  fetch: (signal: AbortSignal) => Promise<Detail>,
  staleTime = 60_000,
) {
  return useQuery({
    queryKey,
    async queryFn({ signal }) {
      const record = await fetch(signal)
      if (isRecord(record) && Object.keys(record).length) return record as Detail
      throw new UnexpectedAnswer()
    },
    enabled: !use(PreviewContext),
    staleTime,
  })
}
