import { createSearchMatcher } from '#base/text.ts'
import type { Figure } from '#core/api/analyticRecords.ts'
import type { TaxConcept, TaxConceptRow, TaxFigures, TaxOrigin } from '#core/api/taxRecords.ts'
import { totalOf } from '#workspaces/shared/analytics/figures/arithmetic.ts'
import { NOT_REPORTED } from '#workspaces/shared/analytics/tables/groupColumn.tsx'
import type { ConceptGrouping, TaxesControls } from '../taxesControls.ts'
import type { TaxesTexts } from '../taxesTexts.ts'
import { absolutePercentOf, calculateRate } from './taxRates.ts'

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

export function filterConcepts(rows: readonly TaxConceptRow[], category: TaxesControls['category'], search = '') {
  const matches = createSearchMatcher(search)
  return rows.filter(
    ({ categoria, concepto, jurisdiccion, plataforma_nombre, familia_nombre }) =>
      (category === 'todas' || categoria === category) &&
      matches(concepto, jurisdiccion, plataforma_nombre, familia_nombre),
  )
}

/**
 * Adds up the rows. If one has no base, the total has none either: the whole amount divided by a part of its base would
 * be a wrong rate.
 */
const sumRows = (rows: readonly SummedFigures[]): SummedFigures => ({
  base: rows.every(({ base }) => base != null) ? totalOf(rows, (row) => row.base) : null,
  importe: totalOf(rows, (row) => row.importe),
  liquidaciones: totalOf(rows, (row) => row.liquidaciones) ?? 0,
})

function pickRate(minOrMax: typeof Math.min, rates: Figure[]) {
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

function mergeRows(rows: TaxConceptRow[], gross: GrossAmounts, t: TaxesTexts): TaxGroupRow {
  const first = toGroupRow(rows[0] as TaxConceptRow)
  const platforms = new Set(rows.map((row) => row.plataforma)).size
  const platform = platforms === 1 ? first.plataforma_query : undefined
  const origen = rows.every((row) => originOf(row) === first.origen) ? first.origen : 'todos'
  const sums = sumRows(rows)
  const reported = pickRate(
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
    alicuota_max: pickRate(
      Math.max,
      rows.map((row) => row.alicuota_max),
    ),
    ...(reported == null
      ? calculateRate(sums.importe, sums.base, origen === 'liquidaciones' ? settled : null)
      : { alicuota_efectiva: absolutePercentOf(sums.importe, sums.base) ?? reported, alicuota_fuente: 'informada' }),
  }
}

/**
 * Groups the rows and calculates their rates. Grouped by platform, rows are not merged and keep the server's rates. The
 * groups are in the order of their first rows. `rows` are the `unfilteredRows` that match the category and the search.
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
  // The days of a row can be requested for one platform or for all of them. If the search has removed some platforms of
  // a concept, the others must stay separate rows.
  const found = new Set(rows)
  const incompleteKeys = new Set(unfilteredRows.filter((row) => !found.has(row)).map(keyOf))
  const groups = Map.groupBy(
    rows.filter((row) => !byProvince || row.jurisdiccion_codigo),
    (row) => (incompleteKeys.has(keyOf(row)) ? `${keyOf(row)}|${row.plataforma}` : keyOf(row)),
  )
  return [...groups].map(([key, own]) => {
    const row = { ...mergeRows(own, gross, t), id: `${grouping}|${key}` }
    return byProvince ? { ...row, titulo: row.jurisdiccion ?? row.titulo, subtitulo: row.titulo } : row
  })
}

/**
 * Returns the table's totals. The total rate is calculated from the total amounts, even if the platforms reported the
 * rates of the rows.
 */
export function conceptTotals(rows: readonly TaxGroupRow[], gross: Figure) {
  const sums = sumRows(rows)
  const allSettled = rows.every(({ origen }) => origen === 'liquidaciones')
  return { ...sums, ...calculateRate(sums.importe, sums.base, allSettled ? gross : null) }
}
