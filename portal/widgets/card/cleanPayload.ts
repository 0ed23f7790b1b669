import { isRecord } from '#base/values.ts'
import type { WidgetPayload } from '#core/api/widgetRecords.ts'

const hasInvalidRows = (value: unknown) => Array.isArray(value) && value.some(isRecord) && !value.every(isRecord)

/**
 * Returns whether there is nothing to remove, because no list has both valid and invalid rows. This applies to nearly
 * every payload, so this check avoids copying thousands of rows.
 */
function hasOnlyValidRows(value: unknown): boolean {
  if (Array.isArray(value)) return !hasInvalidRows(value) && value.every(hasOnlyValidRows)
  if (isRecord(value)) for (const name in value) if (!hasOnlyValidRows(value[name])) return false
  return true
}

function removeInvalidRows(value: unknown): unknown {
  if (Array.isArray(value)) return (hasInvalidRows(value) ? value.filter(isRecord) : value).map(removeInvalidRows)
  if (!isRecord(value)) return value
  return Object.fromEntries(Object.entries(value).map(([name, field]) => [name, removeInvalidRows(field)]))
}

/**
 * Removes invalid rows from all lists, so that the widget can show the valid ones. A list without any valid row stays
 * unchanged: the widget then shows an error instead of an empty list. Returns the same object if all rows are valid.
 */
export function cleanPayload(data: unknown): WidgetPayload {
  if (!isRecord(data)) throw new Error()
  return hasOnlyValidRows(data) ? data : (removeInvalidRows(data) as WidgetPayload)
}
