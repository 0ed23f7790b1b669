// The activity of a task is cached as one page that grows at both ends. The server counts its pages from the newest
// row. If they were refetched while the task is writing, rows that the user is reading could disappear.
import { queryOptions, useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect, useRef } from 'react'
import { refetchAfterWrite } from '#core/cacheKeys.ts'
import { fetchHistoryPage } from '#core/chat/fetchHistory.ts'
import type { HistoryPage } from '#core/chat/historyRecords.ts'
import { createPollingOptions } from '#core/polling.ts'
import { useAction } from '#kit/actions/useAction.ts'
import { type Activity, activityRowKey, collectTaskActivity } from './collectTaskActivity.ts'

export const WORKSPACE_POLL_MS = 3000

const joinActivityPages = (newer: HistoryPage, older: HistoryPage): Activity => ({
  ...older,
  messages: collectTaskActivity([newer, older]),
  ocultos: newer.ocultos || older.ocultos,
})

/** Fetches the newest rows, until a fetched page contains a row that is already loaded. */
async function fetchNewActivityRows(
  childId: string,
  loaded: Activity | undefined,
  signal: AbortSignal,
): Promise<Activity> {
  const known = new Set(loaded?.messages.map(activityRowKey))
  const firstKnownIndex = ({ messages }: Activity) => messages.findIndex((row) => known.has(activityRowKey(row)))
  const newest = await fetchHistoryPage(childId, undefined, signal)
  let news: Activity = { ...newest, messages: collectTaskActivity([newest]) }
  while (known.size && news.more && firstKnownIndex(news) < 0) {
    const older = await fetchHistoryPage(childId, news.cursor, signal)
    if (older.cursor === news.cursor) break
    news = joinActivityPages(news, older)
  }
  return { ...news, messages: news.messages.slice(Math.max(0, firstKnownIndex(news))) }
}

const taskActivityQuery = (taskId: string, childId: string) =>
  queryOptions({
    queryKey: ['task-history', taskId, childId],
    async queryFn({ client, queryKey, signal }): Promise<Activity> {
      const news = await fetchNewActivityRows(childId, client.getQueryData<Activity>(queryKey), signal)
      // Read the cache only after the request, since older rows may have been added before the response arrived.
      const loaded = client.getQueryData<Activity>(queryKey)
      return loaded?.messages.length ? joinActivityPages(news, loaded) : news
    },
    enabled: childId !== '',
    staleTime: 0,
  })

export function useTaskActivity(taskId: string, childId: string | undefined, running: boolean) {
  const cache = useQueryClient()
  const options = taskActivityQuery(taskId, childId ?? '')
  const query = useQuery({ ...options, ...createPollingOptions<Activity>(WORKSPACE_POLL_MS, () => !running) })
  const earlier = useAction()

  // Refetch when the task has ended, since its last rows are written after the last poll.
  const wasRunning = useRef(running)
  useEffect(() => {
    if (wasRunning.current && !running) void refetchAfterWrite(cache, [['task-history', taskId]])
    wasRunning.current = running
  }, [running, cache, taskId])

  const loadEarlier = () =>
    earlier.run(async () => {
      const older = await fetchHistoryPage(childId ?? '', query.data?.cursor)
      cache.setQueryData(options.queryKey, (loaded) => loaded && joinActivityPages(loaded, older))
    })

  return {
    activity: query.data,
    loading: query.isLoading,
    loadingEarlier: earlier.busy,
    loadEarlier,
    /** Repeats the request that failed. Undefined if none has failed. */
    retry: earlier.error ? loadEarlier : query.isError ? query.refetch : undefined,
  }
}
