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

const withValidHorizon = ({ horizonte, agrupar }: Choice): Choice => ({
  horizonte: HORIZONS.includes(horizonte) ? horizonte : 30,
  agrupar,
})

const isSameChoice = (a: Choice, b: Choice) => a.horizonte === b.horizonte && a.agrupar === b.agrupar

/** Returns the chosen horizon and grouping. Both are reset if the horizon or grouping of the widget changes. */
function useHorizonAndGrouping(payload: TreasuryProjectionData) {
  const [widgetChoice, setWidgetChoice] = useState<Choice>(payload)
  const [choice, setChoice] = useState(withValidHorizon(payload))
  if (!isSameChoice(widgetChoice, payload)) {
    setWidgetChoice(payload)
    setChoice(withValidHorizon(payload))
  }
  return [choice, (change: Partial<Choice>) => setChoice({ ...choice, ...change })] as const
}

/**
 * When the card receives new data, also refetches the projections for other horizons. A payment, for example, changes
 * all of them.
 */
function useRefetchOnNewData(payload: TreasuryProjectionData) {
  const cache = useQueryClient()
  const lastPayload = useRef(payload)
  useEffect(() => {
    if (lastPayload.current !== payload) void refetchAfterWrite(cache, ['treasury-workspace'])
    lastPayload.current = payload
  }, [cache, payload])
}

/**
 * Returns the projection for the chosen horizon and grouping. Sends a request only if `payload` is for another choice,
 * or if there is a filter for a platform. While the request runs, the previous figures stay visible.
 */
export function useCashProjection(payload: TreasuryProjectionData, plataforma = '') {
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
  const [lastProjection, setLastProjection] = useState(payload)
  if (projection && projection !== lastProjection) setLastProjection(projection)
  const query = {
    data: projection ?? lastProjection,
    error: needsRequest ? error : null,
    isFetching: needsRequest && isFetching,
    refetch,
  }
  return { choice, choose, query, isUpToDate: projection !== undefined && !query.error }
}
