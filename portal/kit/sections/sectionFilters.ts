import { queryOptions } from '@tanstack/react-query'
import { apiClient } from '#core/api/apiClient.ts'
import type { SectionFacets, SectionFilters, SectionRecord } from '#core/api/boardRecords.ts'
import {
  type FilteredWidget,
  isHiddenWithCharts,
  usesSectionFilters,
  usesSectionPeriod,
  usesSectionSearch,
} from './kindTraits.ts'
import { withoutEmptyFilters } from './storedFilters.ts'

/** A section with only the visible widgets: those outside the tabs and those of the selected tab. */
type VisibleSection = Pick<SectionRecord, 'filtros'> & { widgets: readonly FilteredWidget[] }

export type AvailableFilters = {
  keys: string[]
  periodHidden: boolean
  search: boolean
  chartSwitch: boolean
  bar: boolean
}

const PERIOD_FIELDS = ['periodo', 'desde', 'hasta']

export const sectionFacetsQuery = (id: string) =>
  queryOptions({
    queryKey: ['facets', id],
    queryFn: () => apiClient.sectionFacets(id),
    enabled: Boolean(id),
    staleTime: 60_000,
  })

/**
 * Returns the values that the section's data has for a filter. Returns undefined for a filter that does not depend on
 * the data.
 */
function facetValuesOf(key: string, facets?: SectionFacets): unknown[] | undefined {
  if (key === 'plataforma') return facets?.plataformas
  if (key === 'comercio') return facets?.comercios
  return facets?.campos?.find(({ campo }) => campo === key)?.valores
}

const hasSeveralValues = (key: string, facets?: SectionFacets) => (facetValuesOf(key, facets)?.length ?? 0) > 1

/**
 * Returns the filters of a view. If the section defines no list of filters, these are the period, if a widget uses it,
 * and the platform and store, if the data has several of them.
 */
export function sectionFilterKeys(view: VisibleSection, facets?: SectionFacets): string[] {
  if (Array.isArray(view.filtros)) return view.filtros
  const filtered = view.widgets.filter(usesSectionFilters)
  if (!filtered.length) return []
  const facetKeys = ['plataforma', 'comercio'].filter((key) => hasSeveralValues(key, facets))
  return filtered.some(usesSectionPeriod) ? ['periodo', ...facetKeys] : facetKeys
}

const hasChartsAndOtherWidgets = (widgets: readonly FilteredWidget[]) =>
  widgets.some(isHiddenWithCharts) && !widgets.every(isHiddenWithCharts)

/** Returns which controls the filter bar of a view shows, and whether there is a filter bar at all. */
export function getAvailableFilters(
  view: VisibleSection,
  facets?: SectionFacets,
  periodHidden = false,
): AvailableFilters {
  // If the data has only one store, there is no control for the store. So ignore the saved filter: it may contain a
  // store of another company, and would hide all data.
  const hasChoice = (key: string) => !facetValuesOf(key, facets) || hasSeveralValues(key, facets)
  const keys = sectionFilterKeys(view, facets).filter((key) => hasChoice(key) && !(periodHidden && key === 'periodo'))
  const search = view.widgets.some(usesSectionSearch)
  const chartSwitch = hasChartsAndOtherWidgets(view.widgets)
  const hasControl = keys.some((key) => key === 'periodo' || (key !== 'sociedad' && hasSeveralValues(key, facets)))
  return {
    keys,
    periodHidden,
    search,
    chartSwitch,
    bar: view.widgets.length > 0 && (search || chartSwitch || hasControl),
  }
}

/**
 * Removes the charts if the user has hidden them. `widgets` must be all widgets of the view. If all of them are charts,
 * they stay, because the filter bar then has no switch to show them again.
 */
export function withoutHiddenCharts<Widget extends FilteredWidget>(widgets: Widget[], hidden: boolean): Widget[] {
  return hidden && hasChartsAndOtherWidgets(widgets) ? widgets.filter((widget) => !isHiddenWithCharts(widget)) : widgets
}

/**
 * Returns the filters to send with requests for widgets, exports and share links. Leaves out stored values whose
 * control is not shown.
 */
export function getFiltersToSend(values: SectionFilters, available: AvailableFilters, facets?: SectionFacets) {
  const period = available.keys.includes('periodo') ? PERIOD_FIELDS : []
  const sentFields = new Set([
    ...period,
    ...(period.length && facets?.con_presentacion ? ['tipo_fecha'] : []),
    ...(available.search ? ['buscar'] : []),
    ...available.keys,
    'mes',
  ])
  sentFields.delete('sociedad')
  if (available.periodHidden) sentFields.delete('tipo_fecha')
  const isRangeIncomplete = values.periodo === 'rango' && !(values.desde && values.hasta)
  if (available.periodHidden || isRangeIncomplete) for (const field of PERIOD_FIELDS) sentFields.delete(field)
  return withoutEmptyFilters(Object.fromEntries([...sentFields].map((key) => [key, values[key]])))
}

export const selectedStoreName = (effective: SectionFilters, facets?: SectionFacets) =>
  facets?.comercios?.find(({ valor }) => valor === effective.comercio)?.nombre

/**
 * Returns the `onFilter` function of the widgets. It ignores filters that the filter bar does not show, because the
 * user could not remove them.
 */
export function createWidgetFilterCallback(
  values: SectionFilters,
  available: AvailableFilters,
  setValues: (values: SectionFilters) => void,
) {
  return (key: string, value: string): boolean => {
    if (!available.keys.includes(key)) return false
    setValues({ ...values, [key]: value })
    return true
  }
}
