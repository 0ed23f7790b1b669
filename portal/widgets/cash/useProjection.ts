import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect, useRef, useState } from 'react'
import { apiClient } from '#core/api/apiClient.ts'
import type { TreasuryProjectionData } from '#core/api/treasuryRecords.ts'
import { type Names, refetchAfterWrite } from '#core/cacheKeys.ts'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'treasury-workspace'> {}
}

export const HORIZONS = [30, 60, 90]

type Choice = Pick<TreasuryProjectionData, 'horizonte' | 'agrupar'>

const withOfferedHorizon = ({ horizonte, agrupar }: Choice): Choice => ({
  horizonte: HORIZONS.includes(horizonte) ? horizonte : 30,
  agrupar,
})

const isSameChoice = (a: Choice, b: Choice) => a.horizonte === b.horizonte && a.agrupar === b.agrupar

/** Returns the chosen horizon and grouping. Both are reset if the horizon or grouping of the widget changes. */
function useHorizonAndGrouping(payload: TreasuryProjectionData) {
  const [widgetChoice, setWidgetChoice] = useState<Choice>(payload)
  const [choice, setChoice] = useState(withOfferedHorizon(payload))
  if (!isSameChoice(widgetChoice, payload)) {
    setWidgetChoice(payload)
    setChoice(withOfferedHorizon(payload))
  }
  return [choice, (change: Partial<Choice>) => setChoice({ ...choice, ...change })] as const
}

/** Refetches the requested horizons when the card gets new data, because a payment changes all of them. */
function useRefetchOnNewData(payload: TreasuryProjectionData) {
  const cache = useQueryClient()
  const lastPayload = useRef(payload)
  useEffect(() => {
    if (lastPayload.current !== payload) void refetchAfterWrite(cache, ['treasury-workspace'])
    lastPayload.current = payload
  }, [cache, payload])
}

/**
 * Returns the projection for the chosen horizon and grouping: `payload` if it fits, else the result of a request. While
 * the request runs, the previous figures stay visible. After an error they do not.
 */
export function useProjection(payload: TreasuryProjectionData, plataforma = '') {
  const [choice, choose] = useHorizonAndGrouping(payload)
  const needsRequest = Boolean(plataforma) || !isSameChoice(choice, payload)
  const { data, error, isFetching, refetch } = useQuery({
    queryKey: ['treasury-workspace', choice.horizonte, choice.agrupar, plataforma],
    queryFn: async ({ signal }) => (await apiClient.treasuryWorkspace({ ...choice, plataforma }, signal)).caja,
    enabled: needsRequest,
    staleTime: 20_000,
  })
  useRefetchOnNewData(payload)

  const projection = needsRequest ? data : payload
  const [last, setLast] = useState(payload)
  if (projection && projection !== last) setLast(projection)
  const query = {
    data: projection ?? last,
    error: needsRequest ? error : null,
    isFetching: needsRequest && isFetching,
    refetch,
  }
  return { choice, choose, query, isUpToDate: projection !== undefined && !query.error }
}
