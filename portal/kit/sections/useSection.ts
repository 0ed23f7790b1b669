/*
 * Turns the state of the board query into one of four results for a single section. Cached data
 * wins: a section found there is returned even while the board is being refetched or after that
 * has failed. An absent section triggers another refetch, and `missing` is returned only after it.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import type { SectionRecord } from '#core/api/boardRecords.ts'
import { refetchAfterWrite } from '#core/cacheKeys.ts'
import { boardQuery } from '#core/queries.ts'

type SectionLookup =
  | { state: 'found'; section: SectionRecord }
  | { state: 'failed'; error: unknown; retry: () => void }
  | { state: 'loading' | 'missing' }

/**
 * Finds a section on the board. If it is missing, refetches the board before reporting this, because the assistant may
 * have just created the section.
 */
export function useSection(id: string): SectionLookup {
  const cache = useQueryClient()
  const board = useQuery(boardQuery)
  const section = board.data?.find((each) => each.id === id)
  const absent = board.data !== undefined && !section
  const [isRefetched, setIsRefetched] = useState(false)

  useEffect(() => {
    if (!absent) return
    let current = true
    void refetchAfterWrite(cache, ['board']).then(() => current && setIsRefetched(true))
    return () => {
      current = false
      // Once the section turns up, the flag is cleared, so a later disappearance is checked with a
      // new refetch.
      setIsRefetched(false)
    }
  }, [absent, cache])

  if (section) return { state: 'found', section }
  // The second condition covers the render before the effect has started the refetch, which would
  // otherwise briefly report `missing`.
  if (board.isFetching || (absent && !isRefetched)) return { state: 'loading' }
  if (board.error) return { state: 'failed', error: board.error, retry: board.refetch }
  return { state: absent ? 'missing' : 'loading' }
}
