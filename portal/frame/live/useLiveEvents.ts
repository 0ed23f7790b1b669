import { useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { refetchAfterWrite } from '#core/cacheKeys.ts'
import { keepDataFresh } from '#core/otherTabs.ts'
import { subscribeToLiveEvents } from './liveEvents.ts'

/**
 * Refetches data on all screens when the server reports a change, while the caller is mounted. `streamKey` identifies
 * the user and the organization.
 */
export function useLiveEvents(streamKey: string) {
  const cache = useQueryClient()
  useEffect(() => subscribeToLiveEvents(streamKey, (keys) => refetchAfterWrite(cache, keys)), [streamKey, cache])
  useEffect(() => keepDataFresh(cache), [cache])
}
