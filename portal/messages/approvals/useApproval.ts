import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect, useRef, useState } from 'react'
import { asText } from '#base/values.ts'
import { finishedApprovalCount } from '#conversations/finishedApprovalCount.ts'
import { refreshDataChangedByAgent } from '#conversations/refreshDataChangedByAgent.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { assertUnchanged } from '#core/api/concurrentChanges.ts'
import type { Approval, ApprovalDecision } from '#core/api/workRecords.ts'
import { refetchAfterWrite } from '#core/cacheKeys.ts'
import { pollUntilFinal } from '#core/polling.ts'
import { useAction } from '#kit/actions/useAction.ts'
import {
  includesUnseenRequest,
  isUnfinished,
  type ParsedApproval,
  parseApproval,
  vouchersToIssue,
} from './parseApproval.ts'

const POLL_MS = 2000

export type DecisionChoice = ApprovalDecision | 'una_vez todas' | 'denegar todas'

export type LiveApproval = {
  approval: ParsedApproval
  /** Whether the first request for the state is still running. The stored state always says `pendiente`. */
  loading: boolean
  inFlight?: string
  error?: string
  /** Whether there are more requests now than the card showed. A decision for all of them was then not sent. */
  hasNewRequests?: boolean
  decide: (choice: DecisionChoice) => void
}

/**
 * Refetches cached data when an approved action has ended. The action ends after the answer, so the refetch at the end
 * of the answer comes too early.
 */
function useRefetchAfterExecution(state: string | undefined) {
  const cache = useQueryClient()
  const before = useRef(state)
  useEffect(() => {
    if (isUnfinished(before.current) && (state === 'ejecutada' || state === 'fallida')) {
      refreshDataChangedByAgent()
      void refetchAfterWrite(cache, ['invoicing'])
      finishedApprovalCount.update((count) => count + 1)
    }
    before.current = state
  }, [state, cache])
}

export function useApproval(stored: Record<string, unknown>): LiveApproval {
  const id = asText(stored.aprobacion)
  const cache = useQueryClient()
  const queryKey = ['approval', id] as const
  const query = useQuery({
    queryKey,
    queryFn: () => apiClient.approvalState(id),
    enabled: id !== '',
    staleTime: POLL_MS,
    ...pollUntilFinal(POLL_MS, ({ estado }: Approval) => !isUnfinished(estado)),
  })
  const action = useAction()
  const [hasNewRequests, setHasNewRequests] = useState(false)
  const approval = parseApproval(stored, query.data)
  useRefetchAfterExecution(query.data?.estado)

  async function sendDecision(choice: DecisionChoice) {
    const [decision, all] = choice.split(' ') as [ApprovalDecision, string?]
    setHasNewRequests(false)
    if (all || (approval.vouchers.length > 0 && decision !== 'denegar')) {
      // Do not refetch the query for this: the assistant's next step would cancel that, and return the old requests.
      const response = await apiClient.approvalState(id)
      cache.setQueryData(queryKey, response)
      const now = parseApproval(stored, response)
      if (now.state !== 'pendiente') return
      if (all && includesUnseenRequest(now, approval)) return setHasNewRequests(true)
      // A colleague may have changed a draft invoice since the last poll, for example while this tab was hidden.
      assertUnchanged(vouchersToIssue(now), vouchersToIssue(approval))
    }
    const [outcome] = await Promise.allSettled([apiClient.decideApproval(id, decision, Boolean(all))])
    // Cancel a poll that is under way, which would return the previous state.
    await cache.cancelQueries({ queryKey })
    if (outcome.status === 'fulfilled' && !outcome.value.error) {
      // Show the decision even if the refetch fails. Otherwise the card would offer it again.
      const estado = decision === 'denegar' ? 'denegada' : 'ejecutando'
      cache.setQueryData(queryKey, (before?: Approval) => ({ id, ...before, estado }))
    }
    await query.refetch()
    if (outcome.status === 'rejected') throw outcome.reason
    if (outcome.value.error) throw new Error(outcome.value.error)
  }

  return {
    approval,
    loading: query.isFetching && !query.isFetched,
    inFlight: action.running,
    // If the card already shows the outcome, do not ask the user to check or to try again.
    error: action.outcomeUnknown && !isUnfinished(approval.state) ? undefined : action.error,
    hasNewRequests,
    decide: (choice) => void action.run(() => sendDecision(choice), { name: choice }),
  }
}
