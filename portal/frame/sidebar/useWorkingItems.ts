import { useQuery } from '@tanstack/react-query'
import { useStreamingAssistant } from '#chat/runtime/conversationStore.ts'
import { streamingActivityText } from '#chat/runtime/tools/describeTool.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { isRunActive } from '#core/chat/transport.ts'
import { usePlatformName } from '#core/platforms/usePlatformName.ts'

const JOB_POLL_MS = 2500

export type WorkingItem = { key: string; text: string; progress?: number }

export function useWorkingItems(): WorkingItem[] {
  const platformName = usePlatformName()
  const activity = useStreamingAssistant((answer) => streamingActivityText(answer, platformName))
  const { data: jobs = [] } = useQuery({
    queryKey: ['jobs'],
    queryFn: () => apiClient.jobs(),
    refetchInterval: ({ state }) => (state.data?.some(({ status }) => isRunActive(status)) ? JOB_POLL_MS : false),
  })
  const fetching = jobs
    .filter(({ status }) => isRunActive(status))
    .map(({ id, status, platform, progress }) =>
      status === 'running'
        ? { key: id, text: `Trayendo datos de ${platformName(platform)}`, progress }
        : { key: id, text: `${platformName(platform)}: en espera para traer datos` },
    )
  return activity ? [{ key: 'assistant', text: activity }, ...fetching] : fetching
}
