import { type CacheName, refetchAfterWrite } from '#core/cacheKeys.ts'
import { queryClient } from '#core/queryClient.ts'

/** The cached data that the agent may have changed while answering. */
export const CHANGED_BY_AGENT: CacheName[] = [
  'conversations',
  'board',
  'widget',
  'obj-rows',
  'requests',
  'request',
  'schedules',
  'platforms',
  'assistant-options',
]
const FILE_LISTS: CacheName[] = ['archivos', 'export-versions', 'workspace', 'workspace-file']

/** Refetches the data that the agent may have changed: visible data at once, other data when a screen shows it. */
export function refreshDataChangedByAgent() {
  for (const key of CHANGED_BY_AGENT) void queryClient.invalidateQueries({ queryKey: [key] })
  void refetchAfterWrite(queryClient, FILE_LISTS)
}
