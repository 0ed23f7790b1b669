import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useRef } from 'react'
import { allows } from '#core/access.ts'
import type { CurrentUser, UserAccess } from '#core/api/sessionRecords.ts'
import { resetUserData } from '#kit/topbar/sessionChanges.ts'

const SIGHTS = ['ver_conciliacion', 'ver_impuestos', 'ver_documentos', 'ver_facturacion', 'ver_contabilidad'] as const
const LIMITS = ['empresas', 'plataformas', 'comercios'] as const

type Access = UserAccess | null | undefined

export function seesLess(before: Access, now: Access): boolean {
  const narrowed = (list: (typeof LIMITS)[number]) => {
    const [had, has] = [before, now].map((access) => (access?.admin ? null : access?.[list]))
    return Boolean(has && (!had || had.some((one) => !has.includes(one))))
  }
  return SIGHTS.some((right) => allows(before, right) && !allows(now, right)) || LIMITS.some(narrowed)
}

/**
 * A screen keeps its last figures when a new reading is refused, so what the user may no longer see is dropped.
 * Any other change of access leaves the screens standing, with what is typed in them, and they ask again.
 */
export function useForgetWithdrawn(me: CurrentUser | undefined) {
  const cache = useQueryClient()
  const last = useRef(me)
  useEffect(() => {
    if (me && last.current) {
      if (seesLess(last.current.acceso, me.acceso)) resetUserData(cache)
      // An unchanged access keeps its identity. Some answers, as the invoicing's setup, tell what the user may do.
      else if (me.acceso !== last.current.acceso) void cache.invalidateQueries()
    }
    last.current = me
  }, [cache, me])
}
