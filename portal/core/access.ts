import { useQuery } from '@tanstack/react-query'
import { useCallback } from 'react'
import type { Permission, UserAccess } from './api/sessionRecords.ts'
import { meQuery } from './session.ts'

export function hasPermission(access: UserAccess | null | undefined, permission: Permission): boolean {
  return !access || Boolean(access.admin) || Boolean(access.permisos?.includes(permission))
}

/**
 * Returns a function that checks a permission. Use it only to hide what the user may not do: the server checks every
 * permission itself.
 */
export function useCan(): (permission: Permission) => boolean {
  const access = useQuery({ ...meQuery, staleTime: 30_000, refetchInterval: 60_000 }).data?.acceso
  return useCallback((permission) => hasPermission(access, permission), [access])
}
