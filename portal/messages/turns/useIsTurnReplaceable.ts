import { useQuery } from '@tanstack/react-query'
import { conversationsQuery } from '#core/queries.ts'

/**
 * Whether the user may replace this turn. It must be the last turn, and the conversation must not belong to a
 * colleague, who would get an answer that is based on this user's permissions.
 */
export function useIsTurnReplaceable(conversationId: string, last: boolean): boolean {
  // Only reads the list that the sidebar has fetched. `select` prevents a re-render of all turns when the list changes.
  const { data: belongsToColleague } = useQuery({
    ...conversationsQuery,
    enabled: false,
    select: (conversations) => conversations.some(({ id, mia }) => id === conversationId && mia === 0),
  })
  return last && !belongsToColleague
}
