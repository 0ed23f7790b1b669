import { type QueryClient, useQueryClient } from '@tanstack/react-query'
import { useEffect, useRef } from 'react'
import { hasPermission } from '#core/access.ts'
import type { CurrentUser, UserAccess } from '#core/api/sessionRecords.ts'

const VIEW_PERMISSIONS = [
  'ver_conciliacion',
  'ver_impuestos',
  'ver_documentos',
  'ver_facturacion',
  'ver_contabilidad',
] as const
const RESTRICTIONS = ['empresas', 'plataformas', 'comercios'] as const

type Access = UserAccess | null | undefined

export function hasLostAccess(before: Access, now: Access): boolean {
  const narrowed = (list: (typeof RESTRICTIONS)[number]) => {
    const [had, has] = [before, now].map((access) => (access?.admin ? null : access?.[list]))
    return Boolean(has && (!had || had.some((id) => !has.includes(id))))
  }
  return (
    VIEW_PERMISSIONS.some((permission) => hasPermission(before, permission) && !hasPermission(now, permission)) ||
    RESTRICTIONS.some(narrowed)
  )
}

/**
 * Removes data that the user may no longer see. Data on screen is refetched first, and removed only if the request
 * fails, because removing it would close half-filled forms.
 */
export function removeInaccessibleData(cache: QueryClient) {
  const queries = cache.getQueryCache().findAll({ predicate: ({ queryKey }) => queryKey[0] !== 'me' })
  for (const query of queries) {
    const only = { queryKey: query.queryKey, exact: true }
    if (!query.isActive()) query.reset()
    else
      void cache.invalidateQueries(only).then(() => {
        if (query.state.status === 'error') void cache.resetQueries(only)
      })
  }
}

/**
 * Removes inaccessible data when the user loses access to something. Any other change of the access only refetches the
 * data.
 */
export function useRemoveInaccessibleData(me: CurrentUser | undefined) {
  const cache = useQueryClient()
  const last = useRef(me)
  useEffect(() => {
    if (me && last.current) {
      if (hasLostAccess(last.current.acceso, me.acceso)) removeInaccessibleData(cache)
      // React Query keeps the same object if the access has not changed. After a change, refetch everything, because
      // some responses depend on the permissions, such as the setup of invoicing.
      else if (me.acceso !== last.current.acceso) void cache.invalidateQueries()
    }
    last.current = me
  }, [cache, me])
}
