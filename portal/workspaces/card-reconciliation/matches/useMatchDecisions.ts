import { useQueryClient } from '@tanstack/react-query'
import { useCallback, useState } from 'react'
import { apiClient } from '#core/api/apiClient.ts'
import type { MatchAction, SettlementMatch } from '#core/api/cardReconciliationRecords.ts'
import { refreshKeys } from '#core/cacheKeys.ts'
import { tellOtherTabs } from '#core/otherTabs.ts'
import { useAction } from '#kit/actions/useAction.ts'
import { matchesQuery, RECONCILE_KEYS } from '../queries.ts'
import { useReconcileTexts } from '../texts.ts'
import { decisionAnnouncement } from './matchWords.ts'

/** `index` is the card's place when the decision was sent. */
export type Decision = { match: SettlementMatch; action: MatchAction; index: number }

/** One decision at a time. It lasts until the list and the totals have been read again, and only then is announced. */
export function useMatchDecisions(announce: (text: string) => void) {
  const t = useReconcileTexts()
  const cache = useQueryClient()
  const { run, busy, error } = useAction()
  const [last, setLast] = useState<Decision>()

  const decide = useCallback(
    (decision: Decision) =>
      run(async () => {
        const { match, action } = decision
        // A copy: the focus takes a retry for a decision of its own.
        setLast({ ...decision })
        const [sent] = await Promise.allSettled([apiClient.decideMatch(match.id, action)])
        tellOtherTabs()
        await refreshKeys(cache, RECONCILE_KEYS)
        if (sent.status === 'rejected') throw sent.reason
        const reading = cache.getQueryState(matchesQuery.queryKey)
        announce(decisionAnnouncement(match, action, reading?.error ? undefined : reading?.data, t))
      }),
    [run, cache, announce, t],
  )

  return { decide, busy, error, last }
}
