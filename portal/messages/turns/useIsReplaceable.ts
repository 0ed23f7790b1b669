import { useQuery } from '@tanstack/react-query'
import { conversationsQuery } from '#core/queries.ts'

/**
 * Whether this turn may be replaced: it is the last one, and no colleague has shared the conversation. Otherwise what
 * its owner was told would be gone, and an answer with another person's access would take its place.
 */
export function useIsReplaceable(conversationId: string, last: boolean): boolean {
  // Only reads the list that the sidebar has fetched. With `select`, the turns do not re-render when that list changes.
  const { data: isColleagues } = useQuery({
    ...conversationsQuery,
    enabled: false,
    select: (conversations) => conversations.some(({ id, mia }) => id === conversationId && mia === 0),
  })
  return last && !isColleagues
}
