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

/** Returns the values of a filter that the section's data has, or undefined if the filter does not depend on the data. */
function valuesOf(key: string, facets?: SectionFacets): unknown[] | undefined {
  if (key === 'plataforma') return facets?.plataformas
  if (key === 'comercio') return facets?.comercios
  return facets?.campos?.find(({ campo }) => campo === key)?.valores
}

const hasSeveralValues = (key: string, facets?: SectionFacets) => (valuesOf(key, facets)?.length ?? 0) > 1

/**
 * Returns the filters of a view: the section's own list, even an empty one. Without a list, the period if a widget uses
 * it, and platform and store if the data has several.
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

/** Returns what the filter bar of a view shows, and whether there is a bar at all. */
export function availableFilters(view: VisibleSection, facets?: SectionFacets, periodHidden = false): AvailableFilters {
  // With one store there is no control for it, but a store of another company may still be stored. It would hide all data.
  const hasChoice = (key: string) => !valuesOf(key, facets) || hasSeveralValues(key, facets)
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
 * Removes the charts if the user has hidden them. Pass all widgets of the view: if all of them are charts, they stay,
 * because the bar then has no switch to show them again.
 */
export function withoutHiddenCharts<Widget extends FilteredWidget>(widgets: Widget[], hidden: boolean): Widget[] {
  return hidden && hasChartsAndOtherWidgets(widgets) ? widgets.filter((widget) => !isHiddenWithCharts(widget)) : widgets
}

/**
 * Returns the filters that are sent for widgets, the export and share links. A stored value is left out if its control
 * is not shown.
 */
export function effectiveFilters(values: SectionFilters, offered: AvailableFilters, facets?: SectionFacets) {
  const period = offered.keys.includes('periodo') ? PERIOD_FIELDS : []
  const sentFields = new Set([
    ...period,
    ...(period.length && facets?.con_presentacion ? ['tipo_fecha'] : []),
    ...(offered.search ? ['buscar'] : []),
    ...offered.keys,
    'mes',
  ])
  sentFields.delete('sociedad')
  if (offered.periodHidden) sentFields.delete('tipo_fecha')
  const halfRange = values.periodo === 'rango' && !(values.desde && values.hasta)
  if (offered.periodHidden || halfRange) for (const field of PERIOD_FIELDS) sentFields.delete(field)
  return withoutEmptyFilters(Object.fromEntries([...sentFields].map((key) => [key, values[key]])))
}

export const selectedStoreName = (effective: SectionFilters, facets?: SectionFacets) =>
  facets?.comercios?.find(({ valor }) => valor === effective.comercio)?.nombre

/**
 * Returns the widgets' `onFilter`. It rejects a filter that the bar does not show, because the user could not remove
 * it.
 */
export function widgetFilterCallback(
  values: SectionFilters,
  offered: AvailableFilters,
  setValues: (values: SectionFilters) => void,
) {
  return (key: string, value: string): boolean => {
    if (!offered.keys.includes(key)) return false
    setValues({ ...values, [key]: value })
    return true
  }
}
