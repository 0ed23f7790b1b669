import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect, useRef, useState } from 'react'
import { apiClient } from '#core/api/apiClient.ts'
import type { TreasuryProjectionData } from '#core/api/treasuryRecords.ts'
import { type Names, refreshKeys } from '#core/cacheKeys.ts'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'treasury-workspace'> {}
}

export const HORIZONS = [30, 60, 90]

type Choice = Pick<TreasuryProjectionData, 'horizonte' | 'agrupar'>

const choiceOf = ({ horizonte, agrupar }: Choice): Choice => ({
  horizonte: HORIZONS.includes(horizonte) ? horizonte : 30,
  agrupar,
})

const isSame = (a: Choice, b: Choice) => a.horizonte === b.horizonte && a.agrupar === b.agrupar

/** Returns the chosen horizon and grouping. Both are reset when the widget itself gets other ones. */
function useChoice(payload: TreasuryProjectionData) {
  const [given, setGiven] = useState<Choice>(payload)
  const [choice, setChoice] = useState(choiceOf(payload))
  if (!isSame(given, payload)) {
    setGiven(payload)
    setChoice(choiceOf(payload))
  }
  return [choice, (change: Partial<Choice>) => setChoice({ ...choice, ...change })] as const
}

/** Refetches the other horizons when the card gets new data, since a payment changes all of them. */
function useRefreshWith(payload: TreasuryProjectionData) {
  const cache = useQueryClient()
  const known = useRef(payload)
  useEffect(() => {
    if (known.current !== payload) void refreshKeys(cache, ['treasury-workspace'])
    known.current = payload
  }, [cache, payload])
}

/**
 * Returns the projection for the chosen horizon. The card keeps `payload` fresh; other horizons are requested. While
 * one loads, the last figures stay, but not after an error.
 */
export function useProjection(payload: TreasuryProjectionData, plataforma = '') {
  const [choice, choose] = useChoice(payload)
  const asks = Boolean(plataforma) || !isSame(choice, payload)
  const { data, error, isFetching, refetch } = useQuery({
    queryKey: ['treasury-workspace', choice.horizonte, choice.agrupar, plataforma],
    queryFn: async ({ signal }) => (await apiClient.treasuryWorkspace({ ...choice, plataforma }, signal)).caja,
    enabled: asks,
    staleTime: 20_000,
  })
  useRefreshWith(payload)

  const answer = asks ? data : payload
  const [last, setLast] = useState(payload)
  if (answer && answer !== last) setLast(answer)
  const query = { data: answer ?? last, error: asks ? error : null, isFetching: asks && isFetching, refetch }
  return { choice, choose, query, isAnswered: answer !== undefined && !query.error }
}
