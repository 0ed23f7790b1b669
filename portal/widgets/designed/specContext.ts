import type { VisualizationDesign, VisualizationRow } from '#core/api/visualizationRecords.ts'
import { reject } from './checks.ts'
import { allChannels } from './validateRows.ts'
import type { ChartTheme } from './vegaTheme.ts'

/** Everything from which the parts of a chart specification are built. */
export type SpecContext = {
  design: VisualizationDesign
  /** Copies of the rows, because Vega changes them. Their temporal columns have milliseconds. */
  rows: VisualizationRow[]
  /** The temporal columns in which no value has a time of day. */
  dayColumns: Set<string>
  width: number
  theme: ChartTheme
}

/** The width that a plot reserves for its value axis. */
export const AXIS_ROOM = 90

const DATE_WITHOUT_TIME = /^\d{4}-\d{2}(-\d{2})?$/

export const filledValues = (rows: VisualizationRow[], field: string) =>
  rows.map((row) => row[field] ?? '').filter((value) => value !== '')

/**
 * Returns the cell of a temporal column in milliseconds. `Date.parse` reads a date as midnight in UTC, which in the
 * Americas is the day before.
 */
function toTimestamp(cell: VisualizationRow[string] | undefined) {
  if (typeof cell !== 'string') return cell ?? null
  const instant = Date.parse(DATE_WITHOUT_TIME.test(cell) ? `${cell}T00:00` : cell)
  return Number.isNaN(instant) ? null : instant
}

export function createSpecContext(
  design: VisualizationDesign,
  givenRows: VisualizationRow[],
  width: number,
  theme: ChartTheme,
) {
  const temporal = [...new Set(allChannels(design).flatMap(({ field, type }) => (type === 'temporal' ? field : [])))]
  const rows = givenRows.map((row) => ({
    ...row,
    ...Object.fromEntries(temporal.map((field) => [field, toTimestamp(row[field])])),
  }))
  for (const field of temporal) {
    // Without this error, the chart would only show empty axes.
    if (filledValues(givenRows, field).length && !filledValues(rows, field).length)
      reject('La columna elegida para las fechas no tiene ninguna fecha.')
  }
  const hasOnlyDates = (field: string) => {
    const values = filledValues(givenRows, field)
    return values.length > 0 && values.every((value) => DATE_WITHOUT_TIME.test(String(value)))
  }
  return { design, rows, dayColumns: new Set(temporal.filter(hasOnlyDates)), width, theme } satisfies SpecContext
}
