import { queryOptions } from '@tanstack/react-query'
import type { ClosingDecisionList, DecisionAction, DecisionState } from '#core/api/closeRecords.ts'
import { anyResponse, responseWith } from '#core/api/responseChecks.ts'
import { createOperationalApi, path, withQuery } from '../../shared/operationalApi.ts'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'autopilot-decisions'> {}
}

const { get, post } = createOperationalApi(path`/autopilot`)

const decisionList = responseWith<ClosingDecisionList>({ decisiones: 'rows' })

export const autopilotApi = {
  decisions: ({ scan, estado }: { scan?: boolean; estado?: DecisionState } = {}, signal?: AbortSignal) =>
    get(withQuery(path`/decisions`, { scan: scan ? 1 : undefined, estado }), decisionList, { signal }),
  scan: () => post(path`/scan`, undefined, decisionList, { readOnly: true }),
  /** Sending the same decision twice has no further effect. */
  action: (id: string, body: DecisionAction) =>
    post(path`/decisions/${id}/action`, body, anyResponse, { idempotent: true }),
}

export const decisionsQuery = queryOptions({
  queryKey: ['autopilot-decisions'],
  queryFn: ({ signal }) => autopilotApi.decisions({ scan: true }, signal),
  staleTime: 60_000,
})
