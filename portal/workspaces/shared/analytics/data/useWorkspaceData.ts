import { type InfiniteData, useQueryClient } from '@tanstack/react-query'
import { useLayoutEffect, useReducer, useState } from 'react'
import { isRecord } from '#base/values.ts'
import { UnexpectedResponse } from '#core/api/errors.ts'
import { type Query, queryString } from '#core/api/path.ts'
import type { CacheName } from '#core/cacheKeys.ts'
import type { Paging } from '#kit/lists/useAccumulatedPages.ts'
import { usePagedList } from '#kit/lists/usePagedList.ts'
import { analyticsTexts } from '#locale/texts/analytics.ts'
import { useTexts } from '#locale/translate.ts'

type Options<Data, Row, Params> = {
  /** The first part of the cache key. A write that refreshes this name refetches every loaded page. */
  name: CacheName
  fetch: (query: Query, signal?: AbortSignal) => Promise<Data>
  /** All parameters of the request except the page. If they change, the list starts again at its first page. */
  query: Params
  /**
   * The parameters before the user changes any control. `payload`, the widget's data, is the response to this request.
   */
  initialQuery: Params
  payload?: Data
  preview?: boolean
  staleTime?: number
  /** The result of `createPaging`. Without it, the dataset is not paged and no `pagina` is sent. */
  paging?: Paging<Data, Row>
}

const UNPAGED = { parsePage: () => ({ rows: [], total: 0, pages: 1 }), keyOf: () => 0 }

/**
 * Widget data that is already in the cache. When the widget remounts, for example after a change of tab, it passes the
 * same data again.
 */
const knownDatasets = new WeakSet<object>()

const serializeQuery = (query: Query) => queryString(Object.fromEntries(Object.entries(query).sort()), 'filled')

/**
 * When the widget has fetched new data (`payload`), replaces the first cached page with it and marks all other cached
 * pages as stale. `ownRequests` contains the queries that the workspace has sent itself.
 */
function useUpdateCacheFromWidget(
  name: CacheName,
  payload: object | undefined,
  initialQueryText: string,
  queryText: string,
  ownRequests: Set<string>,
) {
  const cache = useQueryClient()
  const [, rerender] = useReducer((turn: number) => turn + 1, 0)
  useLayoutEffect(() => {
    if (!payload || knownDatasets.has(payload)) return
    knownDatasets.add(payload)
    cache.setQueriesData<InfiniteData<object>>(
      { queryKey: [name, initialQueryText] },
      (cached) => cached && { ...cached, pages: cached.pages.with(0, payload) },
    )
    void cache.invalidateQueries({
      queryKey: [name],
      refetchType: 'none',
      // The query of `payload` also becomes stale in two cases: if the workspace has sent this query itself, because
      // its response may have been newer, or if further pages are cached, because they are older.
      predicate: ({ queryKey, state }) =>
        queryKey[1] !== initialQueryText ||
        ownRequests.has(initialQueryText) ||
        (state.data as InfiniteData<object> | undefined)?.pages.length !== 1,
    })
    void cache.refetchQueries({ queryKey: [name, queryText], type: 'active', stale: true })
    // Re-render now, because the cache notifies components only after the paint. Otherwise the older figures would
    // flash.
    rerender()
  }, [cache, name, payload, initialQueryText, queryText, ownRequests])
}

/**
 * Fetches a workspace's data for the current controls. Pass the result to the components of `Workspace.tsx` as
 * `source`.
 */
export function useWorkspaceData<Data extends object, Params extends Query, Row = never>(
  options: Options<Data, Row, Params>,
) {
  const { name, fetch, query, initialQuery, payload, preview = false, staleTime = 30_000, paging } = options
  const t = useTexts(analyticsTexts)
  const [queryText, initialQueryText] = [serializeQuery(query), serializeQuery(initialQuery)]
  const seed = queryText === initialQueryText ? payload : undefined
  const [ownRequests] = useState(() => new Set<string>())

  async function fetchPage(pagina: number, signal?: AbortSignal) {
    ownRequests.add(queryText)
    const response = await fetch(paging ? { ...query, pagina } : query, signal)
    if (isRecord(response) && (!paging || Array.isArray(paging.parsePage(response).rows))) return response
    throw new UnexpectedResponse()
  }

  const list = usePagedList<Data, Row>({
    ...(paging ?? UNPAGED),
    queryKey: [name, queryText],
    fetchPage,
    seed,
    staleTime,
    // The widget refetches `seed`, because it has fetched this data. Refetch it here only after a write or an error.
    refetchOnMount: ({ state }) => !seed || state.isInvalidated,
    enabled: !preview,
  })
  useUpdateCacheFromWidget(name, preview ? undefined : payload, initialQueryText, queryText, ownRequests)

  const data = preview ? seed : list.data
  const isPreviousData = list.isPlaceholderData
  const [lastQuery, setLastQuery] = useState(query)
  if (data && !isPreviousData && serializeQuery(lastQuery) !== queryText) setLastQuery(query)

  return {
    /**
     * The data for the current controls. While `isPreviousData` is true, this is still the data for the previous ones.
     */
    data,
    /** The parameters that `data` belongs to. Use their currency, month or tab for labels and file names. */
    dataQuery: isPreviousData ? lastQuery : query,
    /** Whether `data` still belongs to the previous parameters, while the new response is loading. */
    isPreviousData,
    /** The error of the last request. If there is also `data`, those figures could not be refreshed. */
    error: preview ? null : list.error,
    isFetching: !preview && list.isFetching,
    preview,
    refetch: () => void list.refetch(),
    /** The rows of every loaded page. */
    rows: list.rows,
    footer: list.footer,
    /** Refetches all pages for an export and resolves to their rows. Rejects if one page fails. */
    fetchAll: preview ? () => Promise.reject<Row[]>(new Error(t('an.preview'))) : list.fetchAll,
  }
}

export type WorkspaceSource<Data extends object, Row = unknown> = ReturnType<typeof useWorkspaceData<Data, Query, Row>>
