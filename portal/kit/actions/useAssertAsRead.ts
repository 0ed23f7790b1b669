import { useState } from 'react'
import { assertUnchanged } from '#core/api/concurrentChanges.ts'

/**
 * Remembers what the user has read first, because a refetch may replace it where nobody notices. Returns a function that
 * throws if the data has changed since. The next call succeeds, because the user then knows about the change.
 */
export function useAssertAsRead<Data>(shown: Data, isLoaded: boolean) {
  const [read, setRead] = useState<Data>()
  if (isLoaded && read === undefined && shown !== undefined) setRead(() => shown)
  return (now: Data) => {
    setRead(() => now)
    assertUnchanged(now, read ?? shown)
  }
}
