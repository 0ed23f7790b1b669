import { useQuery } from '@tanstack/react-query'
import { useCallback, useEffect, useState } from 'react'
import { runWhenIdle } from '#base/runWhenIdle.ts'
import { useConversation } from '#conversations/conversationStore.ts'
import { loadConversation, resumeIfRunning } from '#conversations/loading.ts'
import { activeRunsQuery } from '#core/queries.ts'

/** Loads a conversation, and updates it when it continues elsewhere, for example in another tab. */
export function useLoadConversation(id: string) {
  const conversation = useConversation(id)
  const { loaded, streaming } = conversation
  const [failure, setFailure] = useState<unknown>()

  const load = useCallback(() => {
    setFailure(undefined)
    loadConversation(id).catch(setFailure)
  }, [id])

  // Also load the conversation if it is removed from the store while it is on screen.
  useEffect(() => {
    if (!loaded) load()
  }, [load, loaded])

  // Check for new messages: another tab, or a colleague in a shared conversation, may have written since the last load.
  useEffect(() => {
    void resumeIfRunning(id)
    const listening = new AbortController()
    addEventListener('focus', () => void resumeIfRunning(id), listening)
    return () => listening.abort()
  }, [id])

  const { data: runs, dataUpdatedAt: listedAt, refetch } = useQuery(activeRunsQuery)
  // The time at which the last answer on screen ended. Ignore lists of running answers that were fetched before this
  // time, because they may still contain that answer.
  const [idleSince, setIdleSince] = useState(0)
  useEffect(() => {
    if (!streaming) return
    setIdleSince(Number.POSITIVE_INFINITY)
    return () => {
      setIdleSince(Date.now())
      // Wait, since the end of the answer is still being rendered.
      runWhenIdle(() => void refetch())
    }
  }, [streaming, refetch])

  const runsElsewhere = loaded && !streaming && listedAt >= idleSince && Boolean(runs?.includes(id))
  useEffect(() => {
    if (runsElsewhere && listedAt) void resumeIfRunning(id)
  }, [id, runsElsewhere, listedAt])

  return { conversation, runsElsewhere, failure: loaded ? undefined : failure, retry: load }
}
