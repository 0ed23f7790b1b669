import { queryOptions } from '@tanstack/react-query'
import { apiClient } from '#core/api/apiClient.ts'
import type { SectionFacets, SectionFilters, SectionRecord } from '#core/api/boardRecords.ts'
import { type FilteredWidget, isHiddenWithCharts, takesFilters, takesPeriod, takesSearch } from './kindTraits.ts'
import { filledFilters } from './storedFilters.ts'

/** A section with only the widgets in sight: those outside tabs and those of the chosen tab. */
type View = Pick<SectionRecord, 'filtros'> & { widgets: readonly FilteredWidget[] }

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

function hasChoice(key: string, facets?: SectionFacets): boolean {
  const field = facets?.campos?.find(({ campo }) => campo === key)?.valores
  const choices = key === 'plataforma' ? facets?.plataformas : key === 'comercio' ? facets?.comercios : field
  return (choices?.length ?? 0) > 1
}

/** The section's own list, even an empty one; otherwise what its widgets and its data call for. */
export function sectionFilterKeys(view: View, facets?: SectionFacets): string[] {
  if (Array.isArray(view.filtros)) return view.filtros
  const filtered = view.widgets.filter(takesFilters)
  if (!filtered.length) return []
  const facetKeys = ['plataforma', 'comercio'].filter((key) => hasChoice(key, facets))
  return filtered.some(takesPeriod) ? ['periodo', ...facetKeys] : facetKeys
}

const mixesCharts = (widgets: readonly FilteredWidget[]) =>
  widgets.some(isHiddenWithCharts) && !widgets.every(isHiddenWithCharts)

/** What the filter bar of a view shows, and whether there is a bar at all. */
export function availableFilters(view: View, facets?: SectionFacets, periodHidden = false): AvailableFilters {
  const keys = sectionFilterKeys(view, facets).filter((key) => !(periodHidden && key === 'periodo'))
  const search = view.widgets.some(takesSearch)
  const chartSwitch = mixesCharts(view.widgets)
  const hasControl = keys.some((key) => key === 'periodo' || (key !== 'sociedad' && hasChoice(key, facets)))
  return {
    keys,
    periodHidden,
    search,
    chartSwitch,
    bar: view.widgets.length > 0 && (search || chartSwitch || hasControl),
  }
}

/** Takes all widgets of the view. Charts hide only where the switch that brings them back is offered. */
export function withoutHiddenCharts<Widget extends FilteredWidget>(widgets: Widget[], hidden: boolean): Widget[] {
  return hidden && mixesCharts(widgets) ? widgets.filter((widget) => !isHiddenWithCharts(widget)) : widgets
}

/** What goes to the widgets, the export and share links: a stored value without its control stays behind. */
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
  return filledFilters(Object.fromEntries([...sentFields].map((key) => [key, values[key]])))
}

export const selectedStoreName = (effective: SectionFilters, facets?: SectionFacets) =>
  facets?.comercios?.find(({ valor }) => valor === effective.comercio)?.nombre

/** The widgets' `onFilter`. It refuses a filter that the bar does not show: the user could not take it off again. */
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
