import type { VisualizationDesign, VisualizationRow } from '#core/api/visualizationRecords.ts'
import { parseTypedDate } from '#locale/formatDates.ts'
import { reject } from './checks.ts'
import { channelsOfAllLayers } from './validateRows.ts'
import { type ChartTheme, MAX_NARROW_WIDTH } from './vegaTheme.ts'

/** The input of all functions that build a part of the chart specification. */
export type SpecContext = {
  design: VisualizationDesign
  /** Copies of the rows, because Vega modifies them. Dates are converted to timestamps in milliseconds. */
  rows: VisualizationRow[]
  /** The temporal columns in which no value has a time of day. */
  dayColumns: Set<string>
  width: number
  theme: ChartTheme
}

/** The width of the value axis with its labels. */
export const AXIS_ROOM = 90

export const countFacetColumns = ({ design, width }: SpecContext) => (design.facet && width >= MAX_NARROW_WIDTH ? 2 : 1)
export const plotWidth = (context: SpecContext) => context.width / countFacetColumns(context) - AXIS_ROOM

const DATE_WITHOUT_TIME = /^\d{4}(-\d{2}){0,2}$/

export const nonEmptyValuesOf = (rows: VisualizationRow[], field: string) =>
  rows.map((row) => row[field] ?? '').filter((value) => value !== '')

/**
 * Turns "05/03/2026 14:30" into "2026-03-05 14:30", because JavaScript would read it as May 3. Skips dates that begin
 * with the year, so that a chart with thousands of them does not become slower.
 */
const withYearFirst = (cell: string | number) =>
  typeof cell === 'string' ? cell.replace(/^(?!\d{4}-)\S+/, (day) => parseTypedDate(day) ?? day) : cell

const hasNoTime = (date: string | number) => DATE_WITHOUT_TIME.test(String(date))

/**
 * Returns the cell of a temporal column in milliseconds. Adds a time to a date, because JavaScript would otherwise
 * return midnight in UTC, which is still the day before in the Americas.
 */
function toTimestamp(cell: VisualizationRow[string] | undefined) {
  if (cell == null) return null
  const date = withYearFirst(cell)
  const instant = new Date(hasNoTime(date) ? `${date}T00:00` : date).getTime()
  return Number.isNaN(instant) ? null : instant
}

export function createSpecContext(
  design: VisualizationDesign,
  givenRows: VisualizationRow[],
  width: number,
  theme: ChartTheme,
) {
  const temporal = [
    ...new Set(channelsOfAllLayers(design).flatMap(({ field, type }) => (type === 'temporal' ? field : []))),
  ]
  const rows = givenRows.map((row) => ({
    ...row,
    ...Object.fromEntries(temporal.map((field) => [field, toTimestamp(row[field])])),
  }))
  for (const field of temporal) {
    // Report an error. Otherwise the chart would show only empty axes.
    if (nonEmptyValuesOf(givenRows, field).length && !nonEmptyValuesOf(rows, field).length)
      reject('La columna elegida para las fechas no tiene ninguna fecha.')
  }
  const hasOnlyDates = (field: string) => {
    const values = nonEmptyValuesOf(givenRows, field)
    return values.length > 0 && values.every((value) => hasNoTime(withYearFirst(value)))
  }
  return { design, rows, dayColumns: new Set(temporal.filter(hasOnlyDates)), width, theme } satisfies SpecContext
}
