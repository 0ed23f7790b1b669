import { expect, test } from 'vitest'
import type { WidgetRecord } from '#core/api/boardRecords.ts'
import { workspaceProps } from './workspaceProps.ts'

const fuente = { plataforma: 'GetNet', desde: '2026-01-01', hasta: '2026-01-31', grupo: 'Enero' }
const widget = { tipo: 'ventas', fuente } as WidgetRecord

test.each([
  [{}, { plataforma: 'GetNet', desde: '2026-01-01', hasta: '2026-01-31' }],
  [{ periodo: '7d' }, { plataforma: 'GetNet', periodo: '7d' }],
  [
    { periodo: '7d', plataforma: 'Naranja' },
    { plataforma: 'Naranja', periodo: '7d' },
  ],
])("with the section's filters %o, a workspace requests the same data as its widget", (filtros, requested) => {
  expect(workspaceProps({ w: widget, d: {}, filtros }).filtros).toEqual(requested)
})
