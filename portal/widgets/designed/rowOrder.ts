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

type Name = string | number | null

/**
 * Merges the names of several series. For example, if the first store sold nothing in February, that month comes after its
 * December in the rows, but before March in those of the next store.
 */
function mergeNames(all: Name[], series: Name[][]) {
  const merged: Name[] = []
  let remaining = [all, ...series]
  while (remaining[0]?.length) {
    const [candidates = [], ...lists] = remaining
    // The series may contradict each other, for example if each lists its best customers first.
    const next = candidates.find((name) => lists.every((names) => names.indexOf(name) < 1)) ?? candidates[0] ?? null
    merged.push(next)
    remaining = remaining.map((names) => names.filter((name) => name !== next))
  }
  return merged
}

/** Returns the scale of an axis that keeps the order of the rows, or undefined if the design sorts the column. */
export function buildNameScale({ design, rows }: SpecContext, { field }: DesignChannel) {
  const channels = channelsOfAllLayers(design)
  if (channels.some((channel) => channel.field === field && channel.sort)) return undefined
  const others = channels.filter((channel) => isCategoryChannel(channel) && channel.field !== field)
  const seriesColumns = [...others, design.facet ?? []].flat().map((column) => column.field)
  const namesOf = (some: VisualizationRow[]) => [...new Set(some.map((row) => row[field] ?? null))]
  const series = Map.groupBy(rows, (row) => JSON.stringify(seriesColumns.map((column) => row[column])))
  return { domain: mergeNames(namesOf(rows), [...series.values()].map(namesOf)) }
}
