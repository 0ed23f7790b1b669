/*
 * Checks how controls become a request, how a calendar click is read and what the exported files
 * contain. The request cases run through `buildCollectionsQuery`, the file cases through
 * `createCollectionsCsv` and then `formatCsv`, so the final text is compared.
 */
import { expect, test } from 'vitest'
import { formatCsv } from '#locale/csv.ts'
import { analyticsTexts } from '#locale/texts/analytics.ts'
import { collectionsTexts } from '#locale/texts/collections.ts'
import { textsIn } from '#locale/translate.ts'
import { sampleCollectionsData, WITHOUT_RIGHTS } from './collections.fixture.ts'
import { buildCollectionsQuery, controlsForCalendarClick, INITIAL_CONTROLS } from './collectionsControls.ts'
import { createCollectionsCsv } from './createCollectionsCsv.ts'

// Each expected text joins `mes`, `periodo`, `desde` and `hasta`, and an undefined value leaves
// its place empty. A chosen day narrows the range to itself. The impossible month 2026-00 leaves
// the section's `7d` in force, although `mes` is still sent.
test.each([
  [{ periodo: '7d' }, {}, '|7d||'],
  [{ mes: '2024-02', periodo: '7d' }, {}, '2024-02|rango|2024-02-01|2024-02-29'],
  [{ mes: '2024-02' }, { month: '2026-04' }, '2026-04|rango|2026-04-01|2026-04-30'],
  [{}, { month: '2026-03', day: '2026-03-03' }, '2026-03|rango|2026-03-03|2026-03-03'],
  [{ mes: '2026-00', periodo: '7d' }, {}, '2026-00|7d||'],
])('a section with %o and the controls %o request the period %s', (filters, chosen, expected) => {
  const { mes, periodo, desde, hasta } = buildCollectionsQuery(filters, { ...INITIAL_CONTROLS, ...chosen })
  expect([mes, periodo, desde, hasta].join('|')).toBe(expected)
})

test('a click without a reference changes nothing, and one with an unreadable reference only opens the list', () => {
  expect([undefined, '{fecha'].map((ref) => controlsForCalendarClick({ clave: 'Payway', ref }))).toEqual([
    {},
    { view: 'acreditaciones' },
  ])
})

test.each([
  [
    'evolucion',
    'es',
    sampleCollectionsData(),
    'Fecha pago,Entidad,Sucursal,Tarjeta,Comprobante,Bruto,Neto,Estado,Acreditado',
    '2026-06-18,GetNet,"Norte; ""el viejo""",Visa,2,1000,950,atrasada,\n,Otra,,,x-3,,,,',
  ],
  ['calendario', 'en', WITHOUT_RIGHTS, 'Payout date,Platform,Store,Card,Statement,Gross,Net', ',Otra,,,x-3,,'],
  [
    'sucursal',
    'pt',
    sampleCollectionsData(),
    'sucursal,Bruto,Líquido,Liquidações,Creditadas',
    'Lanús,1000,950.5,12,12\nNorte,4000,3800,3,1\nCentro,,,0,',
  ],
  ['tarjeta', 'es', WITHOUT_RIGHTS, 'tarjeta,Bruto,Neto,Liquidaciones', 'Centro,,,0'],
] as const)('the file of the view %s in %s', async (view, language, data, head, end) => {
  const t = textsIn(language, analyticsTexts, collectionsTexts)
  // `filas` is emptied in the data and handed over by the callback alone, so payout rows can reach
  // the file only through the fetch. In the group cases, the ending `Centro,,,0` shows that
  // missing amounts stay empty while a count of zero is written.
  const { name, lines, dialect } = await createCollectionsCsv(view, { ...data, filas: [] }, async () => data.filas, t)
  const text = formatCsv(lines, dialect ?? 'semicolon')
  expect([name, text.split('\n')[0], text.slice(-end.length)]).toEqual([`cobros-${view}.csv`, head, end])
})
