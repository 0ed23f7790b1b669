import { useQueryClient } from '@tanstack/react-query'
import { useCallback, useState } from 'react'
import { apiClient } from '#core/api/apiClient.ts'
import type { MatchAction, SettlementMatch } from '#core/api/cardReconciliationRecords.ts'
import { isOutage } from '#core/api/errors.ts'
import { refreshKeys } from '#core/cacheKeys.ts'
import { tellOtherTabs } from '#core/otherTabs.ts'
import { useAction } from '#kit/actions/useAction.ts'
import { matchesQuery, RECONCILE_KEYS } from '../queries.ts'
import { useReconcileTexts } from '../texts.ts'
import { decisionAnnouncement } from './matchWords.ts'

/** `index` is the card's place when the decision was sent. */
export type Decision = { match: SettlementMatch; action: MatchAction; index: number }

const STATE_AFTER = { confirmar: 'confirmado', rechazar: 'rechazado', deshacer: 'auto' }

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
        const reading = cache.getQueryState(matchesQuery.queryKey)
        const fresh = reading?.error ? undefined : reading?.data
        // An answer may break after the work was done: then the fresh list knows better than the error.
        const isShownDone = fresh?.some(({ id, estado }) => id === match.id && estado === STATE_AFTER[action])
        if (sent.status === 'rejected' && !(isOutage(sent.reason) && isShownDone)) throw sent.reason
        announce(decisionAnnouncement(match, action, fresh, t))
      }),
    [run, cache, announce, t],
  )

  return { decide, busy, error, last }
}
