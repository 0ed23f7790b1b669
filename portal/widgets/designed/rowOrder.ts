import type { DesignChannel, VisualizationRow } from '#core/api/visualizationRecords.ts'
import { isCategoryChannel } from './axes.ts'
import { nonEmptyValuesOf, type SpecContext } from './specContext.ts'
import { channelsOfAllLayers } from './validateRows.ts'

/** Whether Vega sorts the value correctly: a number, a date such as "2026-09", or an hour such as "08" or "08:00". */
const sortsCorrectly = (value: string | number) => typeof value === 'number' || /^(\d{4}(-|$)|\d\d(:|$))/.test(value)

/**
 * Whether an axis keeps the order of the rows. By default, Vega sorts names alphabetically: "Diciembre" would come before
 * "Septiembre", and rising sales would be drawn as falling.
 */
export const keepsRowOrder = ({ rows }: SpecContext, channel: DesignChannel) =>
  isCategoryChannel(channel) && !nonEmptyValuesOf(rows, channel.field).every(sortsCorrectly)

/**
 * Returns the names of a column in the order of the rows. If the rows are grouped by series, a name that the first ones lack
 * comes before the next known name: "Febrero" is shown before "Marzo" although the first store sold nothing in that month.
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

/** Returns the scale of an axis that keeps the order of the rows, or undefined if the design sorts the column. */
export function buildNameScale({ design, rows }: SpecContext, { field }: DesignChannel) {
  const channels = channelsOfAllLayers(design)
  if (channels.some((channel) => channel.field === field && channel.sort)) return undefined
  const others = channels.filter((channel) => isCategoryChannel(channel) && channel.field !== field)
  const seriesColumns = [...others, design.facet ?? []].flat().map((column) => column.field)
  return { domain: namesInRowOrder(rows, field, seriesColumns) }
}
