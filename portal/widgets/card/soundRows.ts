import { isRecord } from '#base/values.ts'
import type { WidgetPayload } from '#core/api/widgetRecords.ts'

const isMixed = (value: unknown) => Array.isArray(value) && value.some(isRecord) && !value.every(isRecord)

function soundValue(value: unknown): unknown {
  if (Array.isArray(value)) {
    const rows = (isMixed(value) ? value.filter(isRecord) : value).map(soundValue)
    return rows.length === value.length && rows.every((row, place) => row === value[place]) ? value : rows
  }
  if (!isRecord(value)) return value
  const fields = Object.entries(value).map(([name, held]) => [name, soundValue(held)] as const)
  return fields.every(([name, held]) => held === value[name]) ? value : Object.fromEntries(fields)
}

/**
 * An empty row goes alone, at any depth, and the widget's other rows stand. A list without a single good one is left to
 * fail: it must not pass for an empty one. Sound data are handed on as the same object.
 */
export function soundRows(data: unknown): WidgetPayload {
  if (!isRecord(data)) throw new Error()
  return soundValue(data) as WidgetPayload
}
