import { useQuery } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import { useStreamingAssistant } from '#conversations/conversationStore.ts'
import { isRunActive } from '#core/chat/transport.ts'
import { usePlatformName } from '#core/platforms/usePlatformName.ts'
import { jobsQuery } from '#core/queries.ts'

const JOB_POLL_MS = 2500

export type WorkingItem = { key: string; text: string; progress?: number }

const loadActivityTexts = () => import('#conversations/tools/describeTool.ts')

/**
 * Returns a sentence about what the assistant is doing, or null if it is not answering. The sentences are downloaded
 * only when the assistant answers, to keep the frame small.
 */
function useAssistantActivity(platformName: (id: string) => string): string | null {
  const [sentences, setSentences] = useState<Awaited<ReturnType<typeof loadActivityTexts>>>()
  const answering = useStreamingAssistant((answer) => Boolean(answer?.streaming))
  useEffect(() => {
    if (answering) loadActivityTexts().then(setSentences, () => {})
  }, [answering])
  const activity = useStreamingAssistant((answer) => sentences?.streamingActivityText(answer, platformName))
  return answering ? (activity ?? 'Pensando…') : null
}

export function useWorkingItems(): WorkingItem[] {
  const platformName = usePlatformName()
  const activity = useAssistantActivity(platformName)
  const { data: jobs = [] } = useQuery({
    ...jobsQuery,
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
