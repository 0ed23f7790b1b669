import { useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { followLiveEvents } from './liveEvents.ts'

/** Keeps every screen fresh while the caller lives. `streamKey` names the user and the organisation. */
export function useLiveEvents(streamKey: string) {
  const cache = useQueryClient()
  useEffect(
    () =>
      followLiveEvents(streamKey, (keys) => {
        for (const key of keys) void cache.invalidateQueries({ queryKey: [key] })
      }),
    [streamKey, cache],
  )
}
