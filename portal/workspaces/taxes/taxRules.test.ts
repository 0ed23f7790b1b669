/*
 * Checks the rules for tax rates, merged rows, totals, exports and the bars of the months. The
 * tests describe rows by the fields that matter, let the fixture fill in the rest, and pass them
 * through the real grouping before looking at the result. A sample row deducts 20, has no known
 * base and belongs to GetNet, which explains most of the expected numbers.
 */
import { expect, test } from 'vitest'
import type { TaxConceptRow } from '#core/api/taxRecords.ts'
import { analyticsTexts } from '#locale/texts/analytics.ts'
import { settlementDetailTexts } from '#locale/texts/settlementDetail.ts'
import { taxesTexts } from '#locale/texts/taxes.ts'
import { textsIn } from '#locale/translate.ts'
import { calculateTaxTotals, groupTaxRows, type TaxGroupRow } from './concepts/taxGroups.ts'
import { taxRateText } from './concepts/taxRates.ts'
import { createDaysCsv, formatDaysForClipboard } from './daily/dailyExports.ts'
import { ONE_DAY, sampleTaxConcept } from './taxes.fixture.ts'
import type { ConceptGrouping } from './taxesControls.ts'
import { monthBarLengths } from './views/monthBarLengths.ts'

type Rows = Array<Partial<TaxConceptRow>>

const t = textsIn('es', analyticsTexts, settlementDetailTexts, taxesTexts)
/**
 * The two amounts differ so that a rate reveals its source: a deduction of 40 is 4 % of GetNet's
 * gross but 1 % of the total.
 */
const GROSS = { total: 4000, byPlatform: { GetNet: 1000 } }
/**
 * The same list is passed as filtered and as unfiltered rows, so no concept counts as incomplete
 * and merging depends on concept and province alone.
 */
const grouped = (rows: Rows, grouping: ConceptGrouping = 'concepto') => {
  const all = rows.map(sampleTaxConcept)
  return groupTaxRows(all, all, grouping, t, GROSS)
}
/**
 * Returns the first group. Rows meant to be merged must share concept and jurisdiction, or the
 * later ones would go unnoticed.
 */
const one = (rows: Rows) => grouped(rows)[0] as TaxGroupRow
const reported = (min: number, max = min) => ({ alicuota_min: min, alicuota_max: max })

// The number is the effective rate, the text is what the user reads. With a reported 3 % and a
// base of 500, the 20 paid give 4, yet 3 % is shown. With a base of 0 nothing can be calculated,
// so the reported 3 serves for both. The ends 1.20 and 1.21 form a range, but 1.2 and 1.204 differ
// by less than 0.005 and appear as one rate.
test.each<[string, Rows, number | null, string]>([
  ['reported, sorted by what was paid', [{ ...reported(3), base: 500 }], 4, '3,00 %'],
  ['reported, with a base of 0', [{ ...reported(3), base: 0 }], 3, '3,00 %'],
  ['two reported', [reported(1.21), reported(1.2), {}], 1.2, '1,20 % – 1,21 %'],
  ['two that read alike', [reported(1.2, 1.204)], 1.2, '1,20 %'],
  ['on base, whatever the sign', [{ base: 200, importe: -20 }], 10, '10,00 % s/ base'],
  ["one base missing: on the platform's gross", [{ base: 200 }, {}], 4, '4,00 % s/ bruto'],
  ['a platform without a gross of its own', [{ plataforma: 'Naranja' }], 0.5, '0,50 % s/ bruto'],
  ['two platforms: on all of the gross', [{}, { plataforma: 'Naranja' }], 1, '1,00 % s/ bruto'],
  ['a bank among them: none', [{}, { origen: 'bancos' }], null, '—'],
  ['no amount: none', [{ base: 200, importe: null }], null, '—'],
])('how a rate is shown: %s', (_, rows, rate, shown) => {
  const { text, tag = '' } = taxRateText(one(rows), t)
  // Formatted numbers can contain non-breaking spaces, so any white space is made a plain space
  // before the comparison.
  expect([one(rows).alicuota_efectiva, `${text} ${tag}`.replace(/\s/g, ' ').trim()]).toEqual([rate, shown])
})

test("rows are merged by concept and province; grouped by platform, they keep the server's rate", () => {
  const salta = { jurisdiccion_codigo: 'sa', jurisdiccion: 'Salta', base: 100 }
  const rows: Rows = [
    { ...salta, alicuota_efectiva: 9 },
    {},
    { ...salta, plataforma: 'BBVA', origen: 'bancos', importe: null },
  ]
  // The two rows of Salta merge into this one: the bases add up to 200, and the missing amount of
  // the bank row leaves the sum at 20.
  const both = { origen: 'todos', plataforma_query: undefined, plataforma_texto: '2 entidades', base: 200, importe: 20 }
  expect(grouped(rows)).toMatchObject([
    { ...both, subtitulo: 'Salta', liquidaciones: 2 },
    { plataforma_query: 'GetNet' },
  ])
  // The row without a jurisdiction code is left out when grouping by province, so one group
  // remains.
  expect(grouped(rows, 'provincia')).toMatchObject([{ ...both, titulo: 'Salta', subtitulo: 'Ingresos Brutos' }])
  expect(grouped(rows, 'plataforma').map((row) => row.alicuota_efectiva)).toEqual([9, null, null])
})

test('if a search removes some platforms of a concept, the others stay separate, as their days are requested separately', () => {
  const all = ['GetNet', 'Payway', 'Naranja'].map((plataforma) => sampleTaxConcept({ plataforma }))
  const platforms = (found: TaxConceptRow[]) =>
    groupTaxRows(found, all, 'concepto', t, GROSS).map((row) => row.plataforma_query)
  // With the complete list the three platforms form one row without a platform code. Once GetNet
  // is removed, the concept is incomplete and the other two keep rows of their own.
  expect([platforms(all), platforms(all.slice(1))]).toEqual([[undefined], ['Payway', 'Naranja']])
})

// Both rows deduct 20, so the total is 40. On bases of 100 and 300 that is 10 %. With one base
// unknown it is 1 % of the gross of 4000. With a bank row the gross does not apply either, and no
// rate is left.
test.each<[Partial<TaxConceptRow>, object]>([
  [{ base: 300 }, { base: 400, alicuota_efectiva: 10, alicuota_fuente: 'base' }],
  [{}, { base: null, alicuota_efectiva: 1, alicuota_fuente: 'bruto' }],
  [{ origen: 'bancos' }, { importe: 40, alicuota_efectiva: null, alicuota_fuente: null }],
])('the total rate is never calculated from reported rates, beside %o', (other, total) => {
  // The different concept code prevents the two rows from being merged, so the totals really add
  // up two groups.
  const rows = grouped([
    { ...reported(3), base: 100 },
    { ...other, concepto_codigo: 'otro' },
  ])
  expect(calculateTaxTotals(rows, 4000)).toMatchObject(total)
})

test('the clipboard text has a line with totals, the CSV file has none', () => {
  // The first line holds the headers and is skipped.
  expect(formatDaysForClipboard(ONE_DAY, t).split('\n').slice(1)).toEqual([
    '10/06/2026\t1\t\t2.00%\t20.00',
    'Total (1 día)\t1\t\t2.00%\t20.00',
  ])
  const { name, lines } = createDaysCsv(ONE_DAY, one([{ concepto_codigo: 'ret / iibb', jurisdiccion_codigo: 'tf' }]), t)
  expect(name).toBe('impuesto_ret_iibb_tf.csv')
  expect(lines.slice(1)).toEqual([
    ['10/06/2026', 'Ingresos Brutos', 'Tierra del Fuego', 'GetNet', 1, '', '2.00', '20.00'],
  ])
})

test("the share of other charges is left empty in a month's bar, and very small months stay visible", () => {
  const large = {
    mes: '',
    retenciones_percepciones: 500,
    iva_credito: -250,
    comisiones_financiero: null,
    otros: 250,
    total: 500,
  }
  const tiny = { ...large, total: 1 }
  // The parts of the large month add up to 1000 regardless of sign, so 500 and 250 take 50 and 25,
  // and the remaining 25 for `otros` stay empty. The tiny month has 0.2 % of the largest total,
  // but its parts still get 1 and 0.5, in the same proportion.
  expect([large, tiny].map((month) => monthBarLengths(month, [large, tiny]))).toEqual([
    [50, 25, 0],
    [1, 0.5, 0],
  ])
})
