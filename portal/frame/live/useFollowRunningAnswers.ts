import { type QueryClient, useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { useStore } from '#base/store.ts'
import { conversationStore, getConversation } from '#conversations/conversationStore.ts'
import { isAwaitingServer } from '#conversations/history.ts'
import { loadConversation, refreshAfterAnswer, resumeIfRunning } from '#conversations/loading.ts'
import { pollInterval } from '#core/polling.ts'
import { activeRunsQuery, conversationsQuery } from '#core/queries.ts'

/**
 * Copies new titles, which the server sends with an answer, into the list of conversations. Copies each title only
 * once, since the user may have renamed the conversation after that.
 */
function copyNewTitlesToList(cache: QueryClient): () => void {
  const { queryKey } = conversationsQuery
  let before = conversationStore.get()
  return conversationStore.subscribe(() => {
    const known = before
    before = conversationStore.get()
    for (const [id, { title }] of before) {
      if (!title || title === known.get(id)?.title) continue
      cache.setQueryData(queryKey, (list) => list?.map((entry) => (entry.id === id ? { ...entry, title } : entry)))
      void cache.invalidateQueries({ queryKey })
    }
  })
}

/**
 * Refreshes the conversation for which the server has sent a notice, even if it is not on screen. Otherwise the store
 * would keep its old messages until the next reload.
 */
function refreshNotifiedConversation(event: Event) {
  const id = (event as CustomEvent<string>).detail
  if (getConversation(id).loaded) void refreshAfterAnswer(id)
}

/**
 * Checks the conversations whose answer the server will continue by itself. The list of runs does not tell when, because
 * it is polled only while it is not empty.
 */
function useCheckInterruptedAnswers() {
  const interrupted = useStore(conversationStore, (all) =>
    [...all].flatMap(([id, { messages }]) => (isAwaitingServer(messages) ? id : [])).join(' '),
  )
  useEffect(() => {
    if (!interrupted) return
    const timer = setInterval(() => {
      for (const id of interrupted.split(' ')) void resumeIfRunning(id)
    }, pollInterval(true))
    return () => clearInterval(timer)
  }, [interrupted])
}

/**
 * Follows every answer that the server is writing, whether its conversation is open or not, so that the list shows it
 * and its new title.
 */
export function useFollowRunningAnswers() {
  const cache = useQueryClient()
  const { data: running, dataUpdatedAt } = useQuery(activeRunsQuery)

  // `dataUpdatedAt` changes even if the list does not. Then conversations that could not be loaded are retried.
  useEffect(() => {
    for (const id of running ?? []) {
      const follow = getConversation(id).loaded ? resumeIfRunning : loadConversation
      follow(id).catch(() => {})
    }
  }, [running, dataUpdatedAt])

  useEffect(() => {
    addEventListener('brivok:chat-notice', refreshNotifiedConversation)
    return () => removeEventListener('brivok:chat-notice', refreshNotifiedConversation)
  }, [])

  useCheckInterruptedAnswers()

  useEffect(() => copyNewTitlesToList(cache), [cache])
}
