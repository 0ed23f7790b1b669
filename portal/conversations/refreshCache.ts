import { queryClient } from '#core/queryClient.ts'

/** The cached data that the agent may have changed while it answered. */
const CHANGED_BY_AGENT = ['conversations', 'board', 'widget', 'requests', 'request', 'schedules', 'platforms']
const FILE_LISTS = ['archivos', 'export-versions', 'workspace', 'workspace-file']

export function refreshCache() {
  for (const key of CHANGED_BY_AGENT) void queryClient.invalidateQueries({ queryKey: [key] })
  for (const key of FILE_LISTS) {
    // A first load that is still on its way would count as fresh, without the answer's files.
    const list = { queryKey: [key] }
    void queryClient.cancelQueries(list).then(() => queryClient.invalidateQueries(list))
  }
}
