/*
 * Fetches a task, converts its fields and describes how to cache and poll it. Cards and panels
 * share one cache entry per task id.
 */
import { queryOptions } from '@tanstack/react-query'
import { asNumber, asText } from '#base/values.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { hasStatus } from '#core/api/errors.ts'
import { createPollingOptions } from '#core/polling.ts'
import { idAsText } from '../results/toolResult.ts'

async function fetchTask(id: string) {
  const task = await apiClient.task(id).catch((error: unknown) => {
    // A task can have an `error` and no `id`. The API client then mistakes it for an error response.
    if (hasStatus(error, 200) && asText(error.body.estado)) return error.body
    // Other errors must reach the query, since `isError` is what marks a task as not up to date.
    throw error
  })
  return {
    state: asText(task.estado),
    type: asText(task.tipo),
    objective: asText(task.objetivo),
    began: asNumber(task.empezada) ?? asNumber(task.desde),
    ended: asNumber(task.terminada),
    childId: idAsText(task.hijo),
    error: asText(task.error),
  }
}

export type FetchedTask = Awaited<ReturnType<typeof fetchTask>>

/**
 * `pollMs` is not part of the key, so callers with different intervals share the data. Any state
 * but `en_curso`, even an empty one, counts as ended.
 */
export const taskQuery = (id: string, pollMs: number) =>
  queryOptions({
    queryKey: ['task', id],
    queryFn: () => fetchTask(id),
    enabled: id !== '',
    staleTime: 2000,
    ...createPollingOptions(pollMs, ({ state }: FetchedTask) => state !== 'en_curso'),
  })
