/*
 * Checks how names and kinds of platforms become logo URLs, labels and initials, and that the logo
 * paths lead to real images. The tests call the lookups directly and compare what they return,
 * with no shared state or set-up. One of them also looks at the disk, so a logo without its image
 * fails here rather than on a screen.
 */
import { existsSync } from 'node:fs'
import { expect, test } from 'vitest'
import { INSTITUTIONS } from './institutions.ts'
import { DEFAULT_LOGO_URL, platformInitials, platformKindLabel, platformLogoUrl } from './platformLogos.ts'

// The rows mix exact names, other spellings and names without a logo. "constructor" guards the use
// of a Map: in a plain object that key would find an inherited function instead of undefined.
test.each([
  ['MercadoPago', 'tarjetas/mercadopago'],
  ['MERCADO-PAGO', 'tarjetas/mercadopago'],
  ['Galicia Más', 'bancos/galicia'],
  ['Banco Santander Río S.A.', 'bancos/santander'],
  ['ARCA (ex AFIP)', 'gobierno/arca'],
  ['PrismaStandard', 'tarjetas/payway'],
  ['Patagonia', undefined],
  ['constructor', undefined],
  [null, undefined],
])('the logo of %s is %s', (name, file) => {
  // A row without a file expects undefined itself, because && passes it through instead of
  // building a path from it.
  expect(platformLogoUrl(name)).toBe(file && `/entidades/${file}.png`)
})

test('every logo has its image file', () => {
  // The first name is enough for each institution, since its names all map to one file. The
  // default logo is added by hand because it belongs to no institution.
  const urls = [DEFAULT_LOGO_URL, ...INSTITUTIONS.map(({ names }) => platformLogoUrl(names[0]))]
  // The path is resolved from this folder, so "/entidades/default.png" is looked up in
  // portal/public/entidades. Comparing the filtered list with an empty one makes a failure print
  // the missing paths.
  expect(urls.filter((url) => !existsSync(new URL(`../public${url}`, import.meta.url)))).toEqual([])
})

test('the name of a kind is in Spanish for an unknown language, and an unknown kind has none', () => {
  // "fr" stands for a language without its own text and must get the Spanish label.
  expect(['en', 'pt', 'fr'].map((language) => platformKindLabel('fiscal', language))).toEqual([
    'Tax agency',
    'Órgão fiscal',
    'Organismo fiscal',
  ])
  // "mail" has no entry among the labels, so the lookup must stop before it tries to spread one.
  expect(platformKindLabel('mail')).toBeUndefined()
})

test('initials ignore the spaces around a name', () => {
  // The padded name would give " B" if it were cut before trimming. "x" shows that a name shorter
  // than two characters is kept whole.
  expect([' banco nación ', 'x'].map(platformInitials)).toEqual(['BA', 'X'])
})
