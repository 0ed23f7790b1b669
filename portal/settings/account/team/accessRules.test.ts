import { expect, test } from 'vitest'
import type { UserAccess } from '#core/api/sessionRecords.ts'
import { accessSummary } from './accessRules.ts'

test.each<[UserAccess, string]>([
  [{ perfil: 'contador', empresas: ['a'] }, 'Estudio'],
  [{ perfil: 'operador', plataformas: ['Payway'], comercios: ['1', '2'] }, 'Operator · 1 platform · 2 stores/groups'],
  [{ perfil: 'auditor', plataformas: [] }, 'auditor · 0 platforms'],
])('%j is summarized as "%s"', (access, summary) => {
  expect(accessSummary(access, { contador: { nombre: 'Estudio', permisos: [] } }, 'en')).toBe(summary)
})
