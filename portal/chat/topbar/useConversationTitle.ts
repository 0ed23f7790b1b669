import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect, useRef } from 'react'
import { conversationsQuery } from '#core/queries.ts'
import { useConversationStatus } from '../runtime/conversationStore.ts'

/** A title that the answer's stream announces goes into the list at once, so that the sidebar does not wait for it. */
export function useConversationTitle(id: string | undefined) {
  const cache = useQueryClient()
  const listed = useQuery(conversationsQuery).data?.find((entry) => entry.id === id)?.title
  const { title } = useConversationStatus(id ?? '')
  const before = useRef({ id, title })

  useEffect(() => {
    // A title that was already there on arrival may since have been changed by hand.
    const isNews = before.current.id === id && before.current.title !== title
    before.current = { id, title }
    if (!isNews || !title) return
    cache.setQueryData(conversationsQuery.queryKey, (all) =>
      all?.map((entry) => (entry.id === id ? { ...entry, title } : entry)),
    )
    void cache.invalidateQueries(conversationsQuery)
  }, [cache, id, title])

  return listed || title
}
