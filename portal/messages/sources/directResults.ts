import { asText, isRecord } from '#base/values.ts'
import type { MessagePart } from '#conversations/messageTypes.ts'

/**
 * Returns the results of an answer's successful steps. Does not include results that are nested inside another result.
 */
export const directResultsOf = (parts: MessagePart[]) =>
  parts.flatMap((part) => (part.kind === 'tool' && part.ok !== false && isRecord(part.result) ? [part.result] : []))

export const parseShortText = (value: unknown, maxLength: number) =>
  asText(value).trim().slice(0, maxLength) || undefined

/** Returns the first item for each key, but at most `limit` items. */
export function firstItemPerKey<Item>(items: Item[], keyOf: (item: Item) => string, limit: number): Item[] {
  return [...Map.groupBy(items, keyOf).values()].slice(0, limit).flatMap((same) => same.slice(0, 1))
}
