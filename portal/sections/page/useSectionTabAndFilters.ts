/*
 * Combines the URL, the choices stored in the browser and the facets from the server into the
 * props of the filter bar and the widgets. The tab is settled first, because the storage key of
 * the filters is built from it. The filter values are then read under that key, and together with
 * the facets they decide what the bar offers and what the widgets request.
 */
import { useQuery } from '@tanstack/react-query'
import { useCallback, useMemo, useState } from 'react'
import { useSearchParams } from 'react-router'
import { localStore } from '#base/storage.ts'
import { withChangedParameters } from '#base/withChangedParameters.ts'
import type { SectionFilters, SectionRecord } from '#core/api/boardRecords.ts'
import {
  createWidgetFilterCallback,
  getAvailableFilters,
  getFiltersToSend,
  sectionFacetsQuery,
  selectedStoreName,
  withoutHiddenCharts,
} from '#kit/sections/sectionFilters.ts'
import {
  areChartsHidden,
  filterStorageKey,
  readStoredFilters,
  saveChartsHidden,
  saveFilters,
  withUrlFilters,
} from '#kit/sections/storedFilters.ts'
import { getSectionTabs, widgetsVisibleInTab } from '#widgets/sectionTabs.ts'

function useSectionTab({ id, widgets }: SectionRecord) {
  const key = `brivok.pestana.${id}`
  const [parameters, setParameters] = useSearchParams()
  const [remembered, setRemembered] = useState(() => localStore.get(key))

  function pickTab(tab: string) {
    setRemembered(tab)
    localStore.set(key, tab)
    // Replacing the history entry means that the Back button leaves the section instead of going
    // through the visited tabs.
    setParameters((others) => withChangedParameters(others, { vista: tab }), { replace: true })
  }
  return { ...getSectionTabs(widgets, parameters.get('vista'), remembered), pickTab }
}

function useStoredFilterValues(key: string) {
  const [parameters] = useSearchParams()
  const [loaded, setLoaded] = useState(() => ({ key, stored: readStoredFilters(key) }))
  // Setting the state during rendering makes React render again at once, before anything is shown.
  // With an effect, the filters of the previous key would appear for a moment under the new one.
  if (loaded.key !== key) setLoaded({ key, stored: readStoredFilters(key) })
  const values = useMemo(() => withUrlFilters(loaded.stored, parameters), [loaded, parameters])
  // The state takes what `saveFilters` returns, not `next` itself. The callback stays the same
  // until the key changes, which matters because a new one would restart the typing pause in
  // `useSearchText`.
  const setValues = useCallback((next: SectionFilters) => setLoaded({ key, stored: saveFilters(key, next) }), [key])
  return { values, setValues }
}

/**
 * What the user has chosen to see of a section (tab, filters, hidden charts), with the resulting props of the filter
 * bar and the widgets.
 */
export function useSectionTabAndFilters(section: SectionRecord) {
  const { tabs, tab, pickTab } = useSectionTab(section)
  const storageKey = filterStorageKey(section, tab)
  const { values, setValues } = useStoredFilterValues(storageKey)
  const facetsQuery = useQuery(sectionFacetsQuery(section.id))
  // `isFetched` also becomes true after a failed load, so the bar does not reserve space for
  // facets forever.
  const { data: facets, isFetched: facetsFetched } = facetsQuery
  const [chartsHidden, setChartsHidden] = useState(() => areChartsHidden(section.id))
  const [periodHidden, setHidePeriod] = useState(false)
  // Widgets receive the setter through this context, and the flag flows back into
  // `getAvailableFilters` below. The memo keeps the context value stable, so its readers render
  // again only when the flag changes.
  const filterContext = useMemo(() => ({ periodHidden, setHidePeriod }), [periodHidden])

  const { offered, grid } = useMemo(() => {
    const widgets = widgetsVisibleInTab(section.widgets, tab)
    const offered = getAvailableFilters({ filtros: section.filtros, widgets }, facets, periodHidden)
    const filtros = getFiltersToSend(values, offered, facets)
    // Until the facets have loaded, it is unknown whether the bar offers these filters. Render no widgets until then,
    // because they could show the wrong data.
    const needsFacets = !facets && Boolean(values.plataforma || values.comercio || values.tipo_fecha)
    const grid = {
      tab,
      widgets: withoutHiddenCharts(widgets, chartsHidden),
      sectionTitle: section.titulo,
      count: section.widgets.length,
      filtros,
      comercioNombre: selectedStoreName(filtros, facets),
      onFilter: createWidgetFilterCallback(values, offered, setValues),
    }
    return { offered, grid: needsFacets ? undefined : grid }
  }, [section, tab, facets, periodHidden, chartsHidden, values, setValues])

  // The choice is saved under the section and not under the tab, so it applies to all tabs of the
  // section.
  function toggleCharts() {
    saveChartsHidden(section.id, !chartsHidden)
    setChartsHidden(!chartsHidden)
  }

  const bar = { values, setValues, facets, facetsPending: !facetsFetched, offered, chartsHidden, toggleCharts }
  return { tabs, tab, pickTab, storageKey, bar, facetsQuery, grid, filterContext }
}
