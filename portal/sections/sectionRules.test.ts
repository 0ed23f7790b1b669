import { expect, test } from 'vitest'
import { dataCoverageOfPeriod, pickedMonth } from './filters/barRules.ts'
import { templateArtworkKind } from './templates/artworkKind.ts'
import { filterGalleryEntries, type GalleryQuery } from './templates/galleryEntries.ts'

const range = (desde: string, hasta: string) => ({ periodo: 'rango', desde, hasta })

test.each([
  [range('2024-02-01', '2024-02-29'), '2024-02', 'none'],
  [range('2023-06-01', '2023-06-29'), '', undefined],
  [range('2023-06-30', '2023-07-31'), '', undefined],
  [range('2023-01-10', '2023-06-30'), '', 'all'],
  [{ periodo: '7d', desde: '2023-03-01', hasta: '2023-03-31' }, '', 'none'],
  [{ periodo: 'todo' }, '', undefined],
])('%o is the month "%s", and covers %s of the first half of 2023', (values, month, coverage) => {
  const facets = { datos_desde: '2023-01-10', datos_hasta: '2023-06-30' }
  expect([pickedMonth(values), dataCoverageOfPeriod(values, facets, '2026-06-15')]).toEqual([month, coverage])
})

test.each([
  ['brivok.Conciliacion', undefined, 'bancos'],
  ['x.venta', 'caja', 'pos'],
  ['x.deposito', undefined, 'stock'],
  ['x', 'calendario', 'calendario'],
  ['x', 'estrella', 'tablero'],
])('%s with the icon %s has the picture %s', (id, icon, kind) => expect(templateArtworkKind(id, icon)).toBe(kind))

const LISTED = [
  { id: 'brivok.banco', nombre: 'Banco', origen: 'brivok', categoria: 'Finanzas' },
  { id: 'lunes', nombre: 'Lunes', origen: 'empresa', categoria: '' },
]

test.each<[Partial<GalleryQuery>, string, string[]]>([
  [{ search: ' Caja  turno' }, '', ['pos', 'lunes']],
  [{ search: 'facturación' }, '', ['facturacion', 'lunes']],
  [{ origin: 'empresa' }, '', ['lunes']],
  [{ category: 'Finanzas' }, '', ['bancos']],
  [{ category: 'Finanzas' }, 'ver_conciliacion', ['brivok.banco']],
  [{ category: 'Ventas', search: 'stock' }, '', ['stock', 'lunes']],
])('for the query %o without the permission "%s", the gallery shows %o', (query, lacking, expected) => {
  const has = (name: string) => name !== lacking
  const asked = { origin: '', search: '', category: '', ...query }
  const { modules, templates } = filterGalleryEntries(asked, LISTED, has)
  expect([...modules, ...templates].map(({ id }) => id)).toEqual(expected)
})
