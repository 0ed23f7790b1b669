import { useQueryClient } from '@tanstack/react-query'
import { useCallback, useState } from 'react'
import { apiClient } from '#core/api/apiClient.ts'
import type { MatchAction, SettlementMatch } from '#core/api/cardReconciliationRecords.ts'
import { useAction } from '#kit/actions/useAction.ts'
import { matchesQuery, RECONCILE_KEYS } from '../queries.ts'
import { useReconcileTexts } from '../texts.ts'
import { describeDecisionResult } from './matchLabels.ts'

export type Decision = {
  match: SettlementMatch
  action: MatchAction
  /** The position of the match's card when the decision was sent. */
  index: number
}

/**
 * Sends decisions one at a time. A decision is finished, and announced to screen readers, only when the list and the
 * totals have been refetched.
 */
export function useMatchDecisions(announce: (text: string) => void) {
  const t = useReconcileTexts()
  const cache = useQueryClient()
  const { run, busy, error } = useAction()
  const [last, setLast] = useState<Decision>()

  const decide = useCallback(
    async (decision: Decision) => {
      const { match, action } = decision
      function send() {
        // Copy the object, so that `useMatchListFocus` treats a retry as a new decision.
        setLast({ ...decision })
        return apiClient.decideMatch(match.id, action)
      }
      if (!(await run(send, { refresh: RECONCILE_KEYS }))) return
      const matchesState = cache.getQueryState(matchesQuery.queryKey)
      announce(describeDecisionResult(match, action, matchesState?.isInvalidated ? undefined : matchesState?.data, t))
    },
    [run, cache, announce, t],
  )

  return { decide, busy, error, last }
}
