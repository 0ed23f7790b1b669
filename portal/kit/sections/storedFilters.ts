import { localStore } from '#base/storage.ts'
import { asRecord, asText } from '#base/values.ts'
import type { SectionFilters } from '#core/api/boardRecords.ts'
import type { FilteredWidget } from './kindTraits.ts'

/**
 * Filters that are kept only in the URL, where the investment portfolio sets them. If the URL has none, all accounts
 * and currencies are shown, so no stored value may apply instead.
 */
const URL_FIELDS = ['cuenta_inversiones', 'moneda_inversiones']

export function withoutEmptyFilters(values: unknown): SectionFilters {
  const fields = Object.entries(asRecord(values)).map(([name, value]) => [name, asText(value)] as const)
  return Object.fromEntries(fields.filter(([, value]) => value))
}

function storableFilters(values: unknown): SectionFilters {
  return Object.fromEntries(Object.entries(withoutEmptyFilters(values)).filter(([name]) => !URL_FIELDS.includes(name)))
}

/**
 * Returns the key under which the filters of a tab are stored. Each tab has its own filters, except in a section with
 * investments. Pass the section with the widgets of all its tabs.
 */
export function filterStorageKey(section: { id: string; widgets: readonly FilteredWidget[] }, tab?: string | null) {
  const shared = !tab || section.widgets.some(({ tipo }) => tipo === 'inversiones')
  return `brivok.filtros.${section.id}${shared ? '' : `.vista.${encodeURIComponent(tab)}`}`
}

export const readStoredFilters = (key: string) => storableFilters(localStore.getJson(key))

/**
 * Stores the filters and returns them for the page's state, so that they apply for this visit even if storing fails.
 */
export function storeFilters(key: string, values: SectionFilters): SectionFilters {
  const kept = storableFilters(values)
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

const chartsHiddenKey = (sectionId: string) => `brivok.ocultarGraficos.${sectionId}`

export const readChartsHidden = (sectionId: string) => localStore.get(chartsHiddenKey(sectionId)) === '1'

export function storeChartsHidden(sectionId: string, hidden: boolean) {
  if (hidden) localStore.set(chartsHiddenKey(sectionId), '1')
  else localStore.remove(chartsHiddenKey(sectionId))
}
