import { isRecord } from '#base/values.ts'
import type { WidgetPayload } from '#core/api/widgetRecords.ts'

const isMixed = (value: unknown) => Array.isArray(value) && value.some(isRecord) && !value.every(isRecord)

/**
 * An empty row goes alone, and the widget's other rows stand. A list without a single good one is left to fail: it must
 * not pass for an empty one. Sound data are handed on as the same object.
 */
export function soundRows(data: unknown): WidgetPayload {
  if (!isRecord(data)) throw new Error()
  const mixed = Object.entries(data).filter(([, value]) => isMixed(value))
  if (!mixed.length) return data
  return { ...data, ...Object.fromEntries(mixed.map(([name, rows]) => [name, (rows as unknown[]).filter(isRecord)])) }
}
