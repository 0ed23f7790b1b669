import type { DesignChannel, VisualizationRow } from '#core/api/visualizationRecords.ts'
import { isCategoryChannel } from './axes.ts'
import { nonEmptyValuesOf, type SpecContext } from './specContext.ts'
import { channelsOfAllLayers } from './validateRows.ts'

/** Whether Vega sorts the value correctly: a number, a date such as "2026-09", or an hour such as "08" or "08:00". */
const vegaSortsCorrectly = (value: string | number) =>
  typeof value === 'number' || /^(\d{4}(-|$)|\d\d(:|$))/.test(value)

/**
 * Returns the names of a column in the order of the rows. If the first series lacks a name, it is inserted where a
 * later series has it: "Febrero" comes before "Marzo" even if the first store sold nothing in February.
 */
function namesInRowOrder(rows: VisualizationRow[], field: string, seriesColumns: string[]) {
  const names: Array<VisualizationRow[string]> = []
  const newNames: typeof names = []
  for (const [index, row] of rows.entries()) {
    const name = row[field] ?? null
    const known = names.indexOf(name)
    if (known >= 0) names.splice(known, 0, ...newNames.splice(0))
    else if (!newNames.includes(name)) newNames.push(name)
    const next = rows[index + 1]
    if (seriesColumns.some((column) => row[column] !== next?.[column])) names.push(...newNames.splice(0))
  }
  return [...names, ...newNames]
}

/**
 * Returns a scale that shows the names of an axis in the order of the rows. By default, Vega sorts them alphabetically:
 * "Diciembre" would come before "Septiembre". Returns undefined if Vega sorts the column correctly, or if the design
 * sorts it.
 */
export function buildNameScale({ design, rows }: SpecContext, channel: DesignChannel) {
  const { field } = channel
  if (!isCategoryChannel(channel) || nonEmptyValuesOf(rows, field).every(vegaSortsCorrectly)) return undefined
  const channels = channelsOfAllLayers(design)
  if (channels.some((other) => other.field === field && other.sort)) return undefined
  const others = channels.filter((other) => isCategoryChannel(other) && other.field !== field)
  const seriesColumns = [...others, design.facet ?? []].flat().map((column) => column.field)
  return { domain: namesInRowOrder(rows, field, seriesColumns) }
}
