import type { VisualizationDesign, VisualizationRow } from '#core/api/visualizationRecords.ts'
import type { ChartTheme } from './chartLook.ts'
import { reject } from './checks.ts'
import { channelsOf } from './validateRows.ts'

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

const BARE_DATE = /^\d{4}-\d{2}(-\d{2})?$/

export const valuesOf = (rows: VisualizationRow[], field: string) =>
  rows.map((row) => row[field] ?? '').filter((value) => value !== '')

/**
 * Returns the cell of a temporal column in milliseconds. `Date.parse` reads a date as midnight in UTC, which in the
 * Americas is the day before.
 */
function instantOf(cell: VisualizationRow[string] | undefined) {
  if (typeof cell !== 'string') return cell ?? null
  const instant = Date.parse(BARE_DATE.test(cell) ? `${cell}T00:00` : cell)
  return Number.isNaN(instant) ? null : instant
}

export function createSpecContext(
  design: VisualizationDesign,
  given: VisualizationRow[],
  width: number,
  theme: ChartTheme,
) {
  const temporal = [...new Set(channelsOf(design).flatMap(({ field, type }) => (type === 'temporal' ? field : [])))]
  const rows = given.map((row) => ({
    ...row,
    ...Object.fromEntries(temporal.map((field) => [field, instantOf(row[field])])),
  }))
  for (const field of temporal) {
    // Without this error, the chart would only show empty axes.
    if (valuesOf(given, field).length && !valuesOf(rows, field).length)
      reject('La columna elegida para las fechas no tiene ninguna fecha.')
  }
  const holdsDays = (field: string) => {
    const values = valuesOf(given, field)
    return values.length > 0 && values.every((value) => BARE_DATE.test(String(value)))
  }
  return { design, rows, dayColumns: new Set(temporal.filter(holdsDays)), width, theme } satisfies SpecContext
}
