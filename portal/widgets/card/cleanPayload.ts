import { isRecord } from '#base/values.ts'
import type { WidgetPayload } from '#core/api/widgetRecords.ts'

const hasInvalidRows = (value: unknown) => Array.isArray(value) && value.some(isRecord) && !value.every(isRecord)

/** Checks without copying, because nearly every payload is valid and may have thousands of rows. */
function isClean(value: unknown): boolean {
  if (Array.isArray(value)) return !hasInvalidRows(value) && value.every(isClean)
  if (isRecord(value)) for (const name in value) if (!isClean(value[name])) return false
  return true
}

function removeInvalidRows(value: unknown): unknown {
  if (Array.isArray(value)) return (hasInvalidRows(value) ? value.filter(isRecord) : value).map(removeInvalidRows)
  if (!isRecord(value)) return value
  return Object.fromEntries(Object.entries(value).map(([name, field]) => [name, removeInvalidRows(field)]))
}

/**
 * Removes invalid rows at any depth, so that the widget can show the others. A list without any valid row stays as it
 * is and causes an error, because it must not look empty. Valid data is returned as the same object.
 */
export function cleanPayload(data: unknown): WidgetPayload {
  if (!isRecord(data)) throw new Error()
  return isClean(data) ? data : (removeInvalidRows(data) as WidgetPayload)
}
