import { type QueryClient, useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { useStore } from '#base/store.ts'
import { conversationStore, getConversation } from '#conversations/conversationStore.ts'
import { willServerContinue } from '#conversations/history.ts'
import { loadConversation, refreshConversationWhenIdle, resumeIfRunning } from '#conversations/loading.ts'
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
  if (getConversation(id).loaded) void refreshConversationWhenIdle(id)
}

/**
 * Checks regularly whether the server has continued an interrupted answer. The list of running answers does not show
 * this, because it is not polled while it is empty.
 */
function useCheckInterruptedAnswers() {
  const interrupted = useStore(conversationStore, (all) =>
    [...all].flatMap(([id, { messages }]) => (willServerContinue(messages) ? id : [])).join(' '),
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
 * Follows every answer that the server is writing, even if its conversation is not open, so that the list of
 * conversations is up to date.
 */
export function useFollowRunningAnswers() {
  const cache = useQueryClient()
  const { data: running, dataUpdatedAt } = useQuery(activeRunsQuery)

  // `dataUpdatedAt` changes with every fetch, even if the list stays the same. Conversations that failed to load are
  // then loaded again.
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
