import { queryOptions } from '@tanstack/react-query'
import { anyReply, replyWith } from '#core/api/answers.ts'
import type { ClosingDecisionList, DecisionAction, DecisionState } from '#core/api/closeRecords.ts'
import { createOperationalApi, path, withQuery } from '../../shared/operationalApi.ts'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'autopilot-decisions'> {}
}

const { get, post } = createOperationalApi(path`/autopilot`)

const decisionList = replyWith<ClosingDecisionList>({ decisiones: 'rows' })

export const autopilotApi = {
  decisions: ({ scan, estado }: { scan?: boolean; estado?: DecisionState } = {}, signal?: AbortSignal) =>
    get(withQuery(path`/decisions`, { scan: scan ? 1 : undefined, estado }), decisionList, { signal }),
  scan: () => post(path`/scan`, undefined, decisionList, { reads: true }),
  /** To decide the same once more changes nothing. */
  action: (id: string, body: DecisionAction) => post(path`/decisions/${id}/action`, body, anyReply, { keyed: true }),
}

export const decisionsQuery = queryOptions({
  queryKey: ['autopilot-decisions'],
  queryFn: ({ signal }) => autopilotApi.decisions({ scan: true }, signal),
  staleTime: 60_000,
})
