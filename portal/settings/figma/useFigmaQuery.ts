import { queryOptions } from '@tanstack/react-query'
import { useCan } from '#core/access.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { useCurrentUser } from '#core/session.ts'

/** Returns the query for the Figma account. The account is personal, so the key contains the user and the company. */
export function useFigmaQuery() {
  const user = useCurrentUser()
  const can = useCan()
  return queryOptions({
    queryKey: ['figma', user?.username, user?.org] as const,
    queryFn: () => apiClient.figma(),
    enabled: Boolean(user) && can('editar_tablero'),
  })
}
