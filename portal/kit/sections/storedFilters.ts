import { localStore } from '#base/storage.ts'
import { asRecord, asText } from '#base/values.ts'
import type { SectionFilters } from '#core/api/boardRecords.ts'
import type { FilteredWidget } from './kindTraits.ts'

/**
 * Filters that are never stored, because the investment portfolio keeps them in the URL. If they are missing there, the
 * portfolio shows all accounts and currencies.
 */
const URL_FIELDS = ['cuenta_inversiones', 'moneda_inversiones']

export function withoutEmptyFilters(values: unknown): SectionFilters {
  const fields = Object.entries(asRecord(values)).map(([name, value]) => [name, asText(value)] as const)
  return Object.fromEntries(fields.filter(([, value]) => value))
}

function pickStorableFilters(values: unknown): SectionFilters {
  return Object.fromEntries(Object.entries(withoutEmptyFilters(values)).filter(([name]) => !URL_FIELDS.includes(name)))
}

/**
 * Returns the storage key for the filters of a tab. In a section with investments, all tabs share their filters.
 * `section` must contain the widgets of all tabs.
 */
export function filterStorageKey(section: { id: string; widgets: readonly FilteredWidget[] }, tab?: string | null) {
  const shared = !tab || section.widgets.some(({ tipo }) => tipo === 'inversiones')
  return `brivok.filtros.${section.id}${shared ? '' : `.vista.${encodeURIComponent(tab)}`}`
}

export const readStoredFilters = (key: string) => pickStorableFilters(localStore.getJson(key))

/** Stores the filters. Also returns them, so that the page can apply them even if storing fails. */
export function saveFilters(key: string, values: SectionFilters): SectionFilters {
  const kept = pickStorableFilters(values)
  if (Object.keys(kept).length) localStore.setJson(key, kept)
  else localStore.remove(key)
  return kept
}

/** Returns the filters of a view: the stored ones and those in the page's URL. */
export function withUrlFilters(stored: SectionFilters, parameters: URLSearchParams): SectionFilters {
  return withoutEmptyFilters({
    ...stored,
    ...Object.fromEntries(URL_FIELDS.map((name) => [name, parameters.get(name)])),
  })
}

const chartsHiddenStorageKey = (sectionId: string) => `brivok.ocultarGraficos.${sectionId}`

export const areChartsHidden = (sectionId: string) => localStore.get(chartsHiddenStorageKey(sectionId)) === '1'

export function saveChartsHidden(sectionId: string, hidden: boolean) {
  if (hidden) localStore.set(chartsHiddenStorageKey(sectionId), '1')
  else localStore.remove(chartsHiddenStorageKey(sectionId))
}
