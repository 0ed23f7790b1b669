import { isRecord } from '#base/values.ts'
import type { WidgetPayload } from '#core/api/widgetRecords.ts'

const hasEmptyRows = (value: unknown) => Array.isArray(value) && value.some(isRecord) && !value.every(isRecord)

/** Almost every answer is sound, and may hold thousands of rows: this walk builds nothing. */
function hasNoEmptyRows(value: unknown): boolean {
  if (Array.isArray(value)) return !hasEmptyRows(value) && value.every(hasNoEmptyRows)
  if (isRecord(value)) for (const name in value) if (!hasNoEmptyRows(value[name])) return false
  return true
}

function withoutEmptyRows(value: unknown): unknown {
  if (Array.isArray(value)) return (hasEmptyRows(value) ? value.filter(isRecord) : value).map(withoutEmptyRows)
  if (!isRecord(value)) return value
  return Object.fromEntries(Object.entries(value).map(([name, held]) => [name, withoutEmptyRows(held)]))
}

/**
 * An empty row goes alone, at any depth, and the widget's other rows stand. A list without a single good one is left to
 * fail: it must not pass for an empty one. Sound data are handed on as the same object.
 */
export function cleanPayload(data: unknown): WidgetPayload {
  if (!isRecord(data)) throw new Error()
  return hasNoEmptyRows(data) ? data : (withoutEmptyRows(data) as WidgetPayload)
}
