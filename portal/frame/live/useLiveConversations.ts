import { type QueryClient, useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { conversationStore, getConversation } from '#conversations/conversationStore.ts'
import { loadConversation, refreshAfterAnswer, resumeIfRunning } from '#conversations/loading.ts'
import { activeRunsQuery, conversationsQuery } from '#core/queries.ts'

/** Each title once, as it arrives: the store keeps it, and must not undo a later renaming. */
function listAnnouncedTitles(cache: QueryClient): () => void {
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

/** Also one that is not on screen: the store would show it as it was for as long as the page lives. */
function refreshNoticed(event: Event) {
  const id = (event as CustomEvent<string>).detail
  if (getConversation(id).loaded) void refreshAfterAnswer(id)
}

/** Follows every answer that the server is writing, open or not, so that the list shows it and the title it gets. */
export function useLiveConversations() {
  const cache = useQueryClient()
  const { data: running, dataUpdatedAt } = useQuery(activeRunsQuery)

  // An unchanged list, too, tries again what could not be loaded.
  useEffect(() => {
    for (const id of running ?? []) {
      const follow = getConversation(id).loaded ? resumeIfRunning : loadConversation
      follow(id).catch(() => {})
    }
  }, [running, dataUpdatedAt])

  useEffect(() => {
    addEventListener('brivok:chat-notice', refreshNoticed)
    return () => removeEventListener('brivok:chat-notice', refreshNoticed)
  }, [])

  useEffect(() => listAnnouncedTitles(cache), [cache])
}
