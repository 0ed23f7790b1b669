import { useQuery } from '@tanstack/react-query'
import { useEffect, useMemo, useRef, useState } from 'react'
import { isRecord } from '#base/values.ts'
import { useCan } from '#core/access.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { SectionFilters, WidgetRecord } from '#core/api/boardRecords.ts'
import type { WidgetPayload } from '#core/api/widgetRecords.ts'
import { isCompanyTable, loadsOwnData, requiredPermission } from '#kit/sections/kindTraits.ts'
import { withoutEmptyFilters } from '#kit/sections/storedFilters.ts'
import { widgetSourceKey } from '../hashes.ts'
import { cleanPayload } from './cleanPayload.ts'

/** `w` is the widget. */
type Options = { w: WidgetRecord; filtros?: SectionFilters; comercioNombre?: string; preview?: boolean }

/**
 * The displayed data, with the widget and the filters for which it was fetched. The card also takes its labels from
 * them, so that the labels always match the data.
 */
export type DisplayedData = { widget: WidgetRecord; filters: SectionFilters; storeName?: string; data?: WidgetPayload }

const NO_DATA: WidgetPayload = {}

/**
 * Returns the section's filters with the month that the user chose in the widget. A new period in the section resets
 * the month.
 */
function useFiltersWithMonth(filtros: SectionFilters | undefined) {
  const period = [filtros?.periodo, filtros?.desde, filtros?.hasta].join()
  const [month, setMonth] = useState<string>()
  const [lastPeriod, setLastPeriod] = useState(period)
  if (lastPeriod !== period) {
    setLastPeriod(period)
    setMonth(undefined)
  }
  const filtersKey = JSON.stringify(withoutEmptyFilters({ ...filtros, mes: month ?? filtros?.mes }))
  const filters = useMemo((): SectionFilters => JSON.parse(filtersKey), [filtersKey])
  return { filters, filtersKey, month, setMonth }
}

/** Fetches the widget's data. While data for new filters loads, `displayed` still has the previous data. */
export function useWidgetData({ w: widget, filtros, comercioNombre, preview }: Options) {
  const can = useCan()
  const { filters, filtersKey, month, setMonth } = useFiltersWithMonth(filtros)
  const permission = requiredPermission(widget)
  const needsNoData = loadsOwnData(widget) || (permission !== undefined && !can(permission))
  const shouldFetch = !preview && !needsNoData
  const embeddedData = useMemo(() => (isRecord(widget.datos) ? cleanPayload(widget.datos) : undefined), [widget.datos])
  const initialData = shouldFetch && !Object.keys(filters).length ? embeddedData : undefined
  const queryKey = ['widget', widget.id, widgetSourceKey(widget.fuente), widget.tipo, filtersKey] as const

  const query = useQuery({
    queryKey,
    queryFn: async ({ signal }) => cleanPayload(await apiClient.widgetData(widget.id, filters, signal)),
    enabled: shouldFetch,
    retry: false,
    staleTime: initialData ? 5000 : 30_000,
    initialData,
    // Treat the embedded data as stale, because the widget may be part of an old conversation.
    initialDataUpdatedAt: 0,
  })

  const data = needsNoData ? NO_DATA : preview ? embeddedData : query.data
  const error = shouldFetch && !query.isFetching ? query.error : null
  const current = {
    widget,
    filters,
    storeName: filtros && comercioNombre,
    data,
    /** Whether the data is still that of the widget's record, because the server has not sent any yet. */
    isEmbedded: shouldFetch && data !== undefined && !query.dataUpdatedAt,
    key: JSON.stringify(queryKey),
  }

  const lastDisplayed = useRef<typeof current>(undefined)
  const previous = lastDisplayed.current
  // Keep a company's own table even after an error, so that text typed into it is not lost.
  const keepsPrevious = shouldFetch && !data && (!error || isCompanyTable(widget))
  // If the data has disappeared although the request is the same, the cache was cleared, for example by a company
  // switch. Do not show the previous data in that case.
  const hasReusablePrevious =
    previous?.data &&
    previous.key !== current.key &&
    previous.widget.id === widget.id &&
    previous.widget.tipo === widget.tipo
  const displayed = keepsPrevious && hasReusablePrevious ? previous : current
  useEffect(() => {
    lastDisplayed.current = displayed
  })

  return {
    displayed: displayed,
    error,
    fetching: shouldFetch && query.isFetching,
    refetch: () => void query.refetch(),
    month,
    setMonth,
  }
}
