import { foldForSearch } from '#base/text.ts'
import { clamp } from '#base/values.ts'

/** More than a year of card sales, so that an export can contain all of them. */
export const MAX_ROWS = 20_000
const COLLATOR = new Intl.Collator('es', { numeric: true })

/** The filters of a request, from its query or from its body. */
export type Filters = Record<string, string | undefined>

type SortValue = string | number | null | undefined

type ListingOptions<Row> = {
  /**
   * Returns the texts of a row that are searched. Each word of the search must be in one of them, whatever its case and
   * accents.
   */
  search?: (row: Row) => SortValue[]
  /** The sort functions, by the name that the screen sends. Without a known name, the rows keep their order. */
  sorts?: Record<string, (row: Row) => SortValue>
  /** The number of rows on a page, unless the request sets another one. */
  size?: number
}

const toWholeNumber = (text: string | undefined) => Math.trunc(Number(text)) || 0

function searchRows<Row>(rows: readonly Row[], text: string, search: ListingOptions<Row>['search']): Row[] {
  const words = foldForSearch(text).match(/\S+/g)
  if (!search || !words) return [...rows]
  return rows.filter((row) => {
    const texts = foldForSearch(search(row).join(' '))
    return words.every((word) => texts.includes(word))
  })
}

/** Sorts the rows. In both directions, equal rows keep their order and rows without a value come last. */
function sortRows<Row>(rows: Row[], sortValueOf: (row: Row) => SortValue, sign: 1 | -1): Row[] {
  return rows
    .map((row) => ({ row, value: sortValueOf(row) ?? null }))
    .sort(({ value: a }, { value: b }) => {
      if (a === null || b === null) return Number(a === null) - Number(b === null)
      return sign * (typeof a === 'number' && typeof b === 'number' ? a - b : COLLATOR.compare(`${a}`, `${b}`))
    })
    .map(({ row }) => row)
}

/**
 * Searches, sorts and pages the rows. Reads `buscar` or `q`, `orden` or `sort`, `dir` (descending unless `asc`),
 * `limite` or `limit`, and `pagina`, `page` or `offset`. A page after the last one returns the last one. `matching` has
 * the rows of all pages, for totals and exports.
 */
export function pageOf<Row>(
  rows: readonly Row[],
  query: Filters,
  { search, sorts = {}, size = 50 }: ListingOptions<Row> = {},
) {
  const found = searchRows(rows, query.buscar || query.q || '', search)
  const [, sortValueOf] = Object.entries(sorts).find(([name]) => name === (query.orden || query.sort)) ?? []
  const matching = sortValueOf ? sortRows(found, sortValueOf, query.dir === 'asc' ? 1 : -1) : found

  const requestedSize = toWholeNumber(query.limite || query.limit)
  const limit = requestedSize > 0 ? Math.min(requestedSize, MAX_ROWS) : size
  const pages = Math.max(1, Math.ceil(matching.length / limit))
  const offset = Math.max(0, toWholeNumber(query.offset))
  const page = clamp(offset ? Math.floor(offset / limit) + 1 : toWholeNumber(query.pagina || query.page), 1, pages)
  const start = offset || (page - 1) * limit
  return { rows: matching.slice(start, start + limit), total: matching.length, page, pages, limit, matching }
}
