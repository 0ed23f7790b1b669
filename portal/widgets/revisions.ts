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

const fnv1a = (pieces: string[]) =>
  pieces.reduce((hash, piece) => Math.imul(hash ^ piece.charCodeAt(0), 16777619), 2166136261) >>> 0

/** A short text that changes with the value, the order of its keys included. */
export const fnv1aBase36 = (value: unknown) => fnv1a(JSON.stringify(value ?? '').split('')).toString(36)

export const slotHash = (name: string, slots: number) => fnv1a([...name]) % slots

/** What of a source decides its data: resizing or restyling a widget never fetches again. */
export function widgetSourceKey(source?: WidgetSource): string {
  const entries = Object.entries(source ?? {}).filter(([key]) => !PRESENTATION_KEYS.has(key))
  return JSON.stringify(Object.fromEntries(entries.sort(([a], [b]) => a.localeCompare(b))))
}
