import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useExpiry } from '#base/useExpiry.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { openAuthorizationPage } from '#core/authorization.ts'
import { useAction } from '#kit/actions/useAction.ts'
import { figmaTexts } from '#locale/texts/figma.ts'
import { useTexts } from '#locale/translate.ts'
import { useFigmaQuery } from './useFigmaQuery.ts'

const POLL_MS = 2000
const MAX_WAIT_MS = 10 * 60_000

/** Returns the state of the Figma account and its actions. Polls while the user authorizes Figma in the browser. */
export function useFigmaAccount() {
  const t = useTexts(figmaTexts)
  const cache = useQueryClient()
  const action = useAction()
  const query = useFigmaQuery()
  // The authorization that the user has started. Each attempt is a new object, which restarts the timeout.
  const [attempt, setAttempt] = useState<object>()
  const waiting = Boolean(attempt)
  const stopWaiting = () => setAttempt(undefined)
  const state = useQuery({ ...query, refetchInterval: waiting && POLL_MS })
  if (waiting && state.data?.connected) stopWaiting()
  useExpiry(attempt, MAX_WAIT_MS, setAttempt)

  // Refetch only the account's state (`exact`). The keys of the previews begin in the same way, but the previews have
  // not changed and are slow to create.
  const run = (task: () => Promise<unknown>) =>
    action.run(() => task().finally(() => cache.invalidateQueries({ queryKey: query.queryKey, exact: true })), {
      fallback: t('figma.failed'),
    })

  const connect = () =>
    run(async () => {
      const desktop = { operation: 'connectFigma', outdated: t('figma.outdated') } as const
      if ((await openAuthorizationPage({ start: apiClient.startFigma, desktop })) === 'systemBrowser') setAttempt({})
    })

  return { state, run, busy: action.busy, error: action.error, connect, waiting, stopWaiting }
}

export type FigmaActions = Pick<ReturnType<typeof useFigmaAccount>, 'run' | 'busy'>
