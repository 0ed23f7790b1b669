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
  /** The first word of the cache key. A write that refreshes it reads every loaded page again. */
  name: CacheName
  fetch: (query: Query, signal?: AbortSignal) => Promise<Data>
  /** Every value that travels, but for the page. Other values are another list, which starts at its first page. */
  query: Params
  /** What travels while the controls stand as they started: the one request that `d` answers. */
  initialQuery: Params
  payload?: Data
  preview?: boolean
  staleTime?: number
  /** From `createPaging`. Without it the dataset comes whole, and no `pagina` is sent. */
  paging?: Paging<Data, Row>
}

const UNPAGED = { read: () => ({ rows: [], total: 0, pages: 1 }), keyOf: () => 0 }

/** Datasets that the cache has been given. One that comes again, as after a change of tab, is no news. */
const knownDatasets = new WeakSet<object>()

const serializeQuery = (query: Query) => queryString(Object.fromEntries(Object.entries(query).sort()), 'filled')

/** The widget was read again: its dataset takes the place of an older first page, and all that is held is stale. */
function useNewerDataset(name: CacheName, payload: object | undefined, initialQueryText: string, queryText: string) {
  const cache = useQueryClient()
  const [, rerender] = useReducer((turn: number) => turn + 1, 0)
  useLayoutEffect(() => {
    if (!payload || knownDatasets.has(payload)) return
    knownDatasets.add(payload)
    cache.setQueriesData<InfiniteData<object>>(
      { queryKey: [name, initialQueryText] },
      (cached) => cached && { ...cached, pages: cached.pages.with(0, payload) },
    )
    void cache.invalidateQueries({ queryKey: [name], refetchType: 'none' })
    void cache.refetchQueries({ queryKey: [name, queryText], type: 'active' })
    // The cache tells its readers only after the paint, which would show the older figures for a moment.
    rerender()
  }, [cache, name, payload, initialQueryText, queryText])
}

/** A workspace's dataset under its present controls. Hand the result to the parts of `Workspace.tsx` as `source`. */
export function useWorkspaceData<Data extends object, Params extends Query, Row = never>(
  options: Options<Data, Row, Params>,
) {
  const { name, fetch, query, initialQuery, payload, preview = false, staleTime = 30_000, paging } = options
  const t = useTexts(analyticsTexts)
  const [queryText, initialQueryText] = [serializeQuery(query), serializeQuery(initialQuery)]
  const seed = queryText === initialQueryText ? payload : undefined

  async function fetchPage(pagina: number, signal?: AbortSignal) {
    const response = await fetch(paging ? { ...query, pagina } : query, signal)
    if (isRecord(response) && (!paging || Array.isArray(paging.read(response).rows))) return response
    throw new UnexpectedResponse()
  }

  const list = usePagedList<Data, Row>({
    ...(paging ?? UNPAGED),
    queryKey: [name, queryText],
    fetchPage,
    seed,
    staleTime,
    enabled: !preview,
  })
  useNewerDataset(name, preview ? undefined : payload, initialQueryText, queryText)

  const data = preview ? seed : list.data
  const isPreviousData = list.isPlaceholderData
  const [lastQuery, setLastQuery] = useState(query)
  if (data && !isPreviousData && serializeQuery(lastQuery) !== queryText) setLastQuery(query)

  return {
    /** Never that of other controls, except while `isPreviousData`. */
    data,
    /** The values that `data` answers: take the currency, month or tab of a label or a file name from here. */
    dataQuery: isPreviousData ? lastQuery : query,
    /** The new answer is on its way, and the previous one stays in sight. */
    isPreviousData,
    /** Beside `data`, it says that these figures could not be refreshed. */
    error: preview ? null : list.error,
    isFetching: !preview && list.isFetching,
    preview,
    refetch: () => void list.refetch(),
    /** Those of every loaded page. */
    rows: list.rows,
    footer: list.footer,
    /** For an export: the rows of all pages under `query`, read afresh, or a failure. */
    fetchAll: preview ? () => Promise.reject<Row[]>(new Error(t('an.preview'))) : list.fetchAll,
  }
}

export type WorkspaceSource<Data extends object, Row = unknown> = ReturnType<typeof useWorkspaceData<Data, Query, Row>>
