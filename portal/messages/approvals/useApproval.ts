import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect, useRef, useState } from 'react'
import { asText } from '#base/values.ts'
import { finishedApprovalCount } from '#conversations/finishedApprovalCount.ts'
import { refreshDataChangedByAgent } from '#conversations/refreshDataChangedByAgent.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { assertUnchanged } from '#core/api/concurrentChanges.ts'
import type { Approval, ApprovalDecision } from '#core/api/workRecords.ts'
import { refetchAfterWrite } from '#core/cacheKeys.ts'
import { createPollingOptions } from '#core/polling.ts'
import { useAction } from '#kit/actions/useAction.ts'
import {
  includesUnseenRequest,
  isUnfinished,
  type ParsedApproval,
  parseApproval,
  vouchersWithoutLinks,
} from './parseApproval.ts'

const POLL_MS = 2000

export type DecisionChoice = ApprovalDecision | 'una_vez todas' | 'denegar todas'

export type LiveApproval = {
  approval: ParsedApproval
  /**
   * Whether the current state is still being fetched. Until then, the card shows the stored state, which is always
   * `pendiente`.
   */
  loading: boolean
  /** The decision that is being sent. */
  inFlight?: string
  error?: string
  /**
   * Whether a decision for all requests was not sent, because new requests had arrived that the card did not show yet.
   */
  hasNewRequests?: boolean
  decide: (choice: DecisionChoice) => void
}

/**
 * Refetches cached data when an approved action has ended. The refetch after the answer comes too early, since the
 * action takes longer than the answer.
 */
function useRefetchAfterApprovedAction(state: string | undefined) {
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
    ...createPollingOptions(POLL_MS, ({ estado }: Approval) => !isUnfinished(estado)),
  })
  const action = useAction()
  const [hasNewRequests, setHasNewRequests] = useState(false)
  const approval = parseApproval(stored, query.data)
  useRefetchAfterApprovedAction(query.data?.estado)

  async function sendDecision(choice: DecisionChoice) {
    const [decision, all] = choice.split(' ') as [ApprovalDecision, string?]
    setHasNewRequests(false)
    if (all || (approval.vouchers.length > 0 && decision !== 'denegar')) {
      // Fetch the state directly instead of refetching the query. The assistant's next step could cancel the refetch,
      // and the query would return the old requests.
      const response = await apiClient.approvalState(id)
      cache.setQueryData(queryKey, response)
      const now = parseApproval(stored, response)
      if (now.state !== 'pendiente') return
      if (all && includesUnseenRequest(now, approval)) return setHasNewRequests(true)
      // A colleague may have changed a draft invoice since the last poll, for example while this tab was hidden.
      assertUnchanged(vouchersWithoutLinks(now), vouchersWithoutLinks(approval))
    }
    const [outcome] = await Promise.allSettled([apiClient.decideApproval(id, decision, Boolean(all))])
    // Cancel a poll that is under way, which would return the previous state.
    await cache.cancelQueries({ queryKey })
    if (outcome.status === 'fulfilled' && !outcome.value.error) {
      // Show the decision even if the refetch fails. Otherwise the card would still show the buttons.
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
    // If the card already shows the outcome, hide an error that only says that the outcome is unknown.
    error: action.outcomeUnknown && !isUnfinished(approval.state) ? undefined : action.error,
    hasNewRequests,
    decide: (choice) => void action.run(() => sendDecision(choice), { name: choice }),
  }
}
