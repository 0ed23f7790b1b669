/*
 * Checks the text that `describeFilters` builds from the active filters, with the Spanish texts
 * and a small set of facets.
 */
import { expect, test } from 'vitest'
import type { SectionFilters } from '#core/api/boardRecords.ts'
import { boardTexts } from '#locale/texts/board.ts'
import { textsIn } from '#locale/translate.ts'
import { describeFilters } from './barRules.ts'

const facets = {
  plataformas: [{ valor: 'payway', nombre: 'Payway' }],
  campos: [{ campo: 'tarjeta', nombre: 'Tarjeta', valores: [{ valor: 'Visa', registros: 3 }] }],
}
const offered = { keys: ['periodo', 'plataforma', 'tarjeta'], search: true }

// In the last case, the store is left out because `keys` does not offer `comercio`. The card is
// printed although `valores` does not list it, since such values are not looked up.
test.each<[SectionFilters, string]>([
  [{}, ''],
  [
    { periodo: 'rango', desde: '2026-05-01', hasta: '2026-05-31', plataforma: 'payway' },
    '01/05/2026 – 31/05/2026 · Payway',
  ],
  [{ periodo: 'todo', tarjeta: 'Visa', buscar: 'lote 7' }, 'Todo · Visa · lote 7'],
  [{ comercio: 'not-offered', tarjeta: 'no-longer-listed' }, 'no-longer-listed'],
])('a printed page names its filters: %j', (values, words) => {
  expect(describeFilters({ values, setValues() {}, facets }, offered, textsIn('es', boardTexts))).toBe(words)
})
