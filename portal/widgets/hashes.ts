import type { WidgetPresentation, WidgetSource } from '#core/api/widgetRecords.ts'

const PRESENTATION_KEYS = new Set<string>([
  'ayuda',
  'grupo',
  'grupo_panel',
  'variante',
  'presentacion',
  'visual',
  'distribucion',
] satisfies Array<keyof WidgetPresentation>)

const fnv1aHash = (pieces: string[]) =>
  pieces.reduce((hash, piece) => Math.imul(hash ^ piece.charCodeAt(0), 16777619), 2166136261) >>> 0

/** Returns a short hash of the value. The order of an object's keys changes the hash. */
export const fnv1aBase36 = (value: unknown) => fnv1aHash(JSON.stringify(value ?? '').split('')).toString(36)

/** Returns a number from 0 to `slots` - 1 that is always the same for a name. */
export const slotHash = (name: string, slots: number) => fnv1aHash([...name]) % slots

/** Returns a cache key for the data of a source. Ignores its style, so that restyling a widget causes no request. */
export function widgetSourceKey(source?: WidgetSource): string {
  const entries = Object.entries(source ?? {}).filter(([key]) => !PRESENTATION_KEYS.has(key))
  return JSON.stringify(Object.fromEntries(entries.sort(([a], [b]) => a.localeCompare(b))))
}
