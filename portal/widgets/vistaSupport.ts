// Helpers for pages that the server renders (`views/`): their URL, saved state, theme and file names for downloads.
import { localStore } from '#base/storage.ts'
import { asRecord, isRecord } from '#base/values.ts'
import type { SectionFilters } from '#core/api/boardRecords.ts'
import { apiUrl, path, withQuery } from '#core/api/path.ts'

const MAX_STATE_LENGTH = 65_536
const MAX_NAME_LENGTH = 120
const SHARED_COLORS = ['canvas', 'surface', 'ink', 'muted', 'line', 'soft'].concat(
  ['accent', 'ok', 'warn', 'bad'].flatMap((name) => [name, `${name}-soft`]),
)

export const vistaUrl = (id: string, filters?: SectionFilters, revision?: string | number, reloads = 0) =>
  apiUrl(withQuery(path`/widgets/${id}/vista`, { ...filters, _v: revision, _r: Math.max(reloads, 0) }, 'truthy'))

const stateStorageKey = (id: string) => `brivok:vista:state:${id}`

export const readVistaState = (id: string) => asRecord(localStore.getJson(stateStorageKey(id)))

export function saveVistaState(id: string, state: unknown) {
  try {
    const text = JSON.stringify(state)
    if (isRecord(state) && text.length <= MAX_STATE_LENGTH) localStore.set(stateStorageKey(id), text)
  } catch {
    // Ignore a state that cannot be converted to JSON, because it contains itself.
  }
}

export function vistaThemeVars(): Record<string, string> {
  const style = getComputedStyle(document.documentElement)
  const entries = SHARED_COLORS.map((name) => [`--color-${name}`, style.getPropertyValue(`--color-${name}`).trim()])
  return Object.fromEntries(entries.filter(([, value]) => value))
}

export function safeDownloadName(requested: string): string {
  // biome-ignore lint/suspicious/noControlCharactersInRegex: a file name must not have control characters
  const name = requested.replace(/[\\/:*?"<>|\u0000-\u001f]+/g, '_').replace(/^\.+/, '')
  return name.trim().slice(0, MAX_NAME_LENGTH) || 'datos.csv'
}
