/*
 * Checks which changes of access count as a loss, with one row for each way to lose or gain a
 * right.
 */
import { expect, test } from 'vitest'
import type { UserAccess } from '#core/api/sessionRecords.ts'
import { seesLess } from './useForgetWithdrawn.ts'

// A missing or null list means no limit, so `null` to `['a']` is a loss. An admin has no limits,
// so the empty list in the last row is ignored.
test.each<[UserAccess | undefined, UserAccess, boolean]>([
  [undefined, { permisos: ['ver_impuestos'] }, true],
  [{ permisos: ['ver_impuestos', 'exportar'] }, { permisos: ['ver_impuestos'] }, false],
  [{ empresas: null }, { empresas: ['a'] }, true],
  [{ comercios: ['1'] }, { comercios: [] }, true],
  [{ comercios: ['1'] }, { comercios: ['1', '2'] }, false],
  [{ permisos: ['ver_impuestos'] }, { admin: true, empresas: [] }, false],
])('from %j to %j the user sees less: %s', (before, now, less) => expect(seesLess(before, now)).toBe(less))
