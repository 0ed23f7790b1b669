import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useExpiry } from '#base/useExpiry.ts'
import { connectedAppsQuery } from '../accountQueries.ts'

const POLL_MS = 3000
const MAX_WAIT_MS = 300_000

/** Waits for an app that the user is connecting in another program. `newApp` is set once the app is listed. */
export function usePollForNewApp() {
  const [isPolling, setIsPolling] = useState(false)
  const [knownIds, setKnownIds] = useState<string[]>()
  const { data: apps, refetch } = useQuery({ ...connectedAppsQuery, refetchInterval: isPolling && POLL_MS })
  const listedIds = apps?.map(({ id }) => id)
  const newApp = knownIds && apps?.find(({ id }) => !knownIds.includes(id))

  // Wait for the first list: without it, every app that is already connected would count as new.
  if (isPolling && !knownIds && listedIds) setKnownIds(listedIds)
  if (isPolling && newApp) setIsPolling(false)

  useExpiry(isPolling, MAX_WAIT_MS, () => setIsPolling(false))

  function startPolling() {
    if (isPolling) return
    setKnownIds(listedIds)
    setIsPolling(true)
    void refetch()
  }

  return { isPolling, newApp, startPolling }
}
