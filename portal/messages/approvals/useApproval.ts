import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect, useRef, useState } from 'react'
import { asText } from '#base/values.ts'
import { finishedApprovals } from '#conversations/finishedApprovals.ts'
import { refreshCache } from '#conversations/refreshCache.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { isNotFound } from '#core/api/errors.ts'
import type { Approval, ApprovalDecision } from '#core/api/workRecords.ts'
import { refreshKeys } from '#core/cacheKeys.ts'
import { pollUntilFinal } from '#core/polling.ts'
import { useAction } from '#kit/actions/useAction.ts'
import { includesUnseenRequest, isOpen, parseApproval, type ShownApproval } from './parseApproval.ts'

const POLL_MS = 2000

export type Choice = ApprovalDecision | 'una_vez todas' | 'denegar todas'

export type FollowedApproval = {
  approval: ShownApproval
  /** How the last reading went. Nothing can be decided unless it is `answered`. */
  fetchState: 'waiting' | 'answered' | 'failed' | 'gone'
  inFlight?: string
  error?: string
  /** A decision for all was held back, since more had come than the card showed. */
  hasNewRequests?: boolean
  decide: (choice: Choice) => void
  refetch: () => void
}

/** An approved action ends after the answer that asked for it, and so after the chat has refreshed its data. */
function useRefreshWhenRun(state: string | undefined) {
  const cache = useQueryClient()
  const before = useRef(state)
  useEffect(() => {
    if (isOpen(before.current) && (state === 'ejecutada' || state === 'fallida')) {
      refreshCache()
      void refreshKeys(cache, ['invoicing'])
      finishedApprovals.update((count) => count + 1)
    }
    before.current = state
  }, [state, cache])
}

export function useApproval(stored: Record<string, unknown>): FollowedApproval {
  const id = asText(stored.aprobacion)
  const cache = useQueryClient()
  const queryKey = ['approval', id] as const
  const query = useQuery({
    queryKey,
    queryFn: () => apiClient.approvalState(id),
    enabled: id !== '',
    // What the cache remembers as pending may have been decided elsewhere since.
    refetchOnMount: ({ state }) => !isOpen(state.data?.estado) || 'always',
    staleTime: POLL_MS,
    ...pollUntilFinal(POLL_MS, ({ estado }: Approval) => !isOpen(estado)),
  })
  const action = useAction()
  const [hasNewRequests, setHasNewRequests] = useState(false)
  const approval = parseApproval(stored, query.data)
  useRefreshWhenRun(query.data?.estado)

  async function refetchNow() {
    // A poll that set out earlier would answer with how things stood before.
    await cache.cancelQueries({ queryKey })
    return query.refetch()
  }

  async function send(choice: Choice) {
    const [decision, all] = choice.split(' ') as [ApprovalDecision, string?]
    setHasNewRequests(false)
    if (all) {
      const { data, error } = await refetchNow()
      const now = parseApproval(stored, data)
      if (error || now.state !== 'pendiente') return
      if (includesUnseenRequest(now, approval)) return setHasNewRequests(true)
    }
    const [answer] = await Promise.allSettled([apiClient.decideApproval(id, decision, Boolean(all))])
    await refetchNow()
    if (answer.status === 'rejected') throw answer.reason
    if (answer.value.error) throw new Error(answer.value.error)
  }

  function fetchState() {
    if (!id || isNotFound(query.error)) return 'gone'
    if (query.error) return 'failed'
    return query.isFetchedAfterMount && query.data ? 'answered' : 'waiting'
  }

  return {
    approval,
    fetchState: fetchState(),
    inFlight: action.running,
    // Once the card says how it went, nobody is to look or to try again.
    error: action.outcomeUnknown && !isOpen(approval.state) ? undefined : action.error,
    hasNewRequests,
    decide: (choice) => void action.run(() => send(choice), { name: choice }),
    refetch: () => void query.refetch(),
  }
}
