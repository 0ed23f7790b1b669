// Queries that several parts of the portal share. Each key has one type of data and one polling rule, defined here.
import { queryOptions } from '@tanstack/react-query'
import { apiClient } from './api/apiClient.ts'
import { pollInterval } from './polling.ts'

const pollIntervalWhileBusy = (busy: unknown) => (busy ? pollInterval(true) : false)

export const conversationsQuery = queryOptions({
  queryKey: ['conversations'],
  queryFn: () => apiClient.conversations(),
})

export const boardQuery = queryOptions({ queryKey: ['board'], queryFn: () => apiClient.board() })

/** The ids of the conversations in which the assistant is answering. */
export const activeRunsQuery = queryOptions({
  queryKey: ['active-runs'],
  queryFn: async () => (await apiClient.activeRuns()).runs,
  refetchInterval: ({ state }) => pollIntervalWhileBusy(state.data?.length),
})

export const activeTasksQuery = queryOptions({
  queryKey: ['tasks-active'],
  queryFn: () => apiClient.tasksActive(),
  refetchInterval: ({ state }) => pollIntervalWhileBusy(state.data?.tareas.some((task) => task.estado === 'en_curso')),
})

export const jobsQuery = queryOptions({ queryKey: ['jobs'], queryFn: () => apiClient.jobs() })

export const driveQuery = queryOptions({ queryKey: ['drive'], queryFn: () => apiClient.drive(), staleTime: 60_000 })
