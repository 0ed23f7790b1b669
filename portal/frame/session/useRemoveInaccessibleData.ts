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
    return Boolean(has && (!had || had.some((one) => !has.includes(one))))
  }
  return (
    VIEW_PERMISSIONS.some((right) => hasPermission(before, right) && !hasPermission(now, right)) ||
    RESTRICTIONS.some(narrowed)
  )
}

/**
 * A screen keeps its last figures when a new reading is refused, so those are dropped. What may still be read stays
 * while it is read anew: without its figures a screen would close the form that somebody is filling in.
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

/** Any other change of access only lets the screens ask again. */
export function useRemoveInaccessibleData(me: CurrentUser | undefined) {
  const cache = useQueryClient()
  const last = useRef(me)
  useEffect(() => {
    if (me && last.current) {
      if (hasLostAccess(last.current.acceso, me.acceso)) removeInaccessibleData(cache)
      // An unchanged access keeps its identity. Some answers, as the invoicing's setup, tell what the user may do.
      else if (me.acceso !== last.current.acceso) void cache.invalidateQueries()
    }
    last.current = me
  }, [cache, me])
}
