import { expect, test } from 'vitest'
import { hasPermission } from './access.ts'
import type { UserAccess } from './api/sessionRecords.ts'

test.each<[UserAccess | null, boolean]>([
  [null, true],
  [{ admin: true, permisos: [] }, true],
  [{ permisos: ['exportar'] }, true],
  [{ permisos: ['editar_datos'] }, false],
  [{ admin: false }, false],
])('with the grant %j, exporting is allowed: %s', (access, allowed) => {
  expect(hasPermission(access, 'exportar')).toBe(allowed)
})
