import { createSearchMatcher } from '#base/text.ts'
import type { Figure } from '#core/api/analyticRecords.ts'
import type { TaxConcept, TaxConceptRow, TaxFigures, TaxOrigin } from '#core/api/taxRecords.ts'
import { totalOf } from '#workspaces/shared/analytics/figures/arithmetic.ts'
import { NOT_REPORTED } from '#workspaces/shared/analytics/tables/groupNameColumn.tsx'
import type { ConceptGrouping, TaxesControls } from '../taxesControls.ts'
import type { TaxesTexts } from '../taxesTexts.ts'
import { absolutePercentOf, calculateTaxRate } from './taxRates.ts'

export type TaxGroupRow = TaxConcept &
  TaxFigures & {
    id: string
    titulo: string
    subtitulo: string | null
    origen: TaxOrigin | 'todos'
    /** The platform for which the row's daily figures are fetched. Undefined if the row combines several platforms. */
    plataforma_query?: string
    plataforma_texto: string
  }

/** The gross amount that was settled in the period, in total and by platform code. */
type GrossAmounts = { total: Figure; byPlatform: Record<string, number> }

type SummedFigures = Pick<TaxFigures, 'base' | 'importe' | 'liquidaciones'>

const originOf = (row: TaxConceptRow) => row.origen ?? 'liquidaciones'
const jurisdictionOf = (row: TaxConceptRow) => row.jurisdiccion_codigo || NOT_REPORTED

export function filterTaxConcepts(rows: readonly TaxConceptRow[], category: TaxesControls['category'], search = '') {
  const matches = createSearchMatcher(search)
  return rows.filter(
    ({ categoria, concepto, jurisdiccion, plataforma_nombre, familia_nombre }) =>
      (category === 'todas' || categoria === category) &&
      matches(concepto, jurisdiccion, plataforma_nombre, familia_nombre),
  )
}

/**
 * Adds up the rows. If the tax base of any row is unknown, the total base is unknown too, because a rate calculated
 * from the other bases would be wrong.
 */
const sumTaxRows = (rows: readonly SummedFigures[]): SummedFigures => ({
  base: rows.every(({ base }) => base != null) ? totalOf(rows, (row) => row.base) : null,
  importe: totalOf(rows, (row) => row.importe),
  liquidaciones: totalOf(rows, (row) => row.liquidaciones) ?? 0,
})

function pickMinOrMaxRate(minOrMax: typeof Math.min, rates: Figure[]) {
  const known = rates.filter((rate) => rate != null)
  return known.length ? minOrMax(...known) : null
}

const toGroupRow = (row: TaxConceptRow): TaxGroupRow => ({
  ...row,
  id: ['p', originOf(row), row.plataforma, row.concepto_codigo, jurisdictionOf(row)].join('|'),
  titulo: row.concepto,
  subtitulo: row.jurisdiccion,
  origen: originOf(row),
  plataforma_query: row.plataforma,
  plataforma_texto: row.plataforma_nombre,
})

function mergeTaxRows(rows: TaxConceptRow[], gross: GrossAmounts, t: TaxesTexts): TaxGroupRow {
  const first = toGroupRow(rows[0] as TaxConceptRow)
  const platforms = new Set(rows.map((row) => row.plataforma)).size
  const platform = platforms === 1 ? first.plataforma_query : undefined
  const origen = rows.every((row) => originOf(row) === first.origen) ? first.origen : 'todos'
  const sums = sumTaxRows(rows)
  const reported = pickMinOrMaxRate(
    Math.min,
    rows.map((row) => row.alicuota_min),
  )
  const settled = (platform ? gross.byPlatform[platform] : null) ?? gross.total
  return {
    ...first,
    ...sums,
    origen,
    plataforma_query: platform,
    plataforma_texto: platforms === 1 ? first.plataforma_texto : t('taxes.platforms', { n: platforms }),
    cantidad: totalOf(rows, (row) => row.cantidad) ?? 0,
    sin_importe: totalOf(rows, (row) => row.sin_importe) ?? 0,
    alicuota_min: reported,
    alicuota_max: pickMinOrMaxRate(
      Math.max,
      rows.map((row) => row.alicuota_max),
    ),
    ...(reported == null
      ? calculateTaxRate(sums.importe, sums.base, origen === 'liquidaciones' ? settled : null)
      : { alicuota_efectiva: absolutePercentOf(sums.importe, sums.base) ?? reported, alicuota_fuente: 'informada' }),
  }
}

/**
 * Groups the rows and calculates the rate of each group. Grouped by platform, the rows are not merged, and keep the
 * server's rates. `rows` are the `unfilteredRows` that match the chosen category and the search.
 */
export function groupTaxRows(
  rows: readonly TaxConceptRow[],
  unfilteredRows: readonly TaxConceptRow[],
  grouping: ConceptGrouping,
  t: TaxesTexts,
  gross: GrossAmounts,
): TaxGroupRow[] {
  if (grouping === 'plataforma') return rows.map(toGroupRow)
  const byProvince = grouping === 'provincia'
  const keyOf = (row: TaxConceptRow) =>
    byProvince ? `${jurisdictionOf(row)}|${row.concepto_codigo}` : `${row.concepto_codigo}|${jurisdictionOf(row)}`
  // The open row of a group shows the days of one platform or of all platforms. If the search has removed some
  // platforms of a concept, do not merge the others, because the days would include the removed ones.
  const found = new Set(rows)
  const incompleteKeys = new Set(unfilteredRows.filter((row) => !found.has(row)).map(keyOf))
  const groups = Map.groupBy(
    rows.filter((row) => !byProvince || row.jurisdiccion_codigo),
    (row) => (incompleteKeys.has(keyOf(row)) ? `${keyOf(row)}|${row.plataforma}` : keyOf(row)),
  )
  return [...groups].map(([key, own]) => {
    const row = { ...mergeTaxRows(own, gross, t), id: `${grouping}|${key}` }
    return byProvince ? { ...row, titulo: row.jurisdiccion ?? row.titulo, subtitulo: row.titulo } : row
  })
}

/**
 * Returns the table's totals. The total rate is calculated from the total amounts, even if the platforms have reported
 * the rates of the single rows.
 */
export function calculateTaxTotals(rows: readonly TaxGroupRow[], gross: Figure) {
  const sums = sumTaxRows(rows)
  const allSettled = rows.every(({ origen }) => origen === 'liquidaciones')
  return { ...sums, ...calculateTaxRate(sums.importe, sums.base, allSettled ? gross : null) }
}
