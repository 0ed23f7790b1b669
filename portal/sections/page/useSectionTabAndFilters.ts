import { useQuery } from '@tanstack/react-query'
import { useCallback, useMemo, useState } from 'react'
import { useSearchParams } from 'react-router'
import { localStore } from '#base/storage.ts'
import { withParameters } from '#base/withParameters.ts'
import type { SectionFilters, SectionRecord } from '#core/api/boardRecords.ts'
import {
  availableFilters,
  effectiveFilters,
  sectionFacetsQuery,
  selectedStoreName,
  widgetFilterCallback,
  withoutHiddenCharts,
} from '#kit/sections/sectionFilters.ts'
import {
  filterStorageKey,
  readChartsHidden,
  readStoredFilters,
  storeChartsHidden,
  storeFilters,
  withUrlFilters,
} from '#kit/sections/storedFilters.ts'
import { chooseTab, widgetsVisibleInTab } from '#widgets/sectionTabs.ts'

function useSectionTab({ id, widgets }: SectionRecord) {
  const key = `brivok.pestana.${id}`
  const [parameters, setParameters] = useSearchParams()
  const [remembered, setRemembered] = useState(() => localStore.get(key))

  function pickTab(tab: string) {
    setRemembered(tab)
    localStore.set(key, tab)
    setParameters((others) => withParameters(others, { vista: tab }), { replace: true })
  }
  return { ...chooseTab(widgets, parameters.get('vista'), remembered), pickTab }
}

function useFilterValues(key: string) {
  const [parameters] = useSearchParams()
  const [loaded, setLoaded] = useState(() => ({ key, stored: readStoredFilters(key) }))
  if (loaded.key !== key) setLoaded({ key, stored: readStoredFilters(key) })
  const values = useMemo(() => withUrlFilters(loaded.stored, parameters), [loaded, parameters])
  const setValues = useCallback((next: SectionFilters) => setLoaded({ key, stored: storeFilters(key, next) }), [key])
  return { values, setValues }
}

/**
 * What the user has chosen to see of a section (tab, filters, hidden charts), with the resulting props of the filter
 * bar and the widgets.
 */
export function useSectionTabAndFilters(section: SectionRecord) {
  const { tabs, tab, pickTab } = useSectionTab(section)
  const storageKey = filterStorageKey(section, tab)
  const { values, setValues } = useFilterValues(storageKey)
  const facetsQuery = useQuery(sectionFacetsQuery(section.id))
  const { data: facets, isFetched: facetsFetched } = facetsQuery
  const [chartsHidden, setChartsHidden] = useState(() => readChartsHidden(section.id))
  const [periodHidden, setHidePeriod] = useState(false)
  const filterContext = useMemo(() => ({ periodHidden, setHidePeriod }), [periodHidden])

  const { offered, grid } = useMemo(() => {
    const widgets = widgetsVisibleInTab(section.widgets, tab)
    const offered = availableFilters({ filtros: section.filtros, widgets }, facets, periodHidden)
    const filtros = effectiveFilters(values, offered, facets)
    // Only the facets tell whether these filters apply. Until the facets are known, render no widgets, because they
    // would show the data of other filters.
    const needsFacets = !facets && Boolean(values.plataforma || values.comercio || values.tipo_fecha)
    const grid = {
      tab,
      widgets: withoutHiddenCharts(widgets, chartsHidden),
      sectionTitle: section.titulo,
      count: section.widgets.length,
      filtros,
      comercioNombre: selectedStoreName(filtros, facets),
      onFilter: widgetFilterCallback(values, offered, setValues),
    }
    return { offered, grid: needsFacets ? undefined : grid }
  }, [section, tab, facets, periodHidden, chartsHidden, values, setValues])

  function toggleCharts() {
    storeChartsHidden(section.id, !chartsHidden)
    setChartsHidden(!chartsHidden)
  }

  const bar = { values, setValues, facets, facetsPending: !facetsFetched, offered, chartsHidden, toggleCharts }
  return { tabs, tab, pickTab, storageKey, bar, facetsQuery, grid, filterContext }
}
