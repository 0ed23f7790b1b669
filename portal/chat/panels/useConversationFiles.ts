import { useQuery } from '@tanstack/react-query'
import { apiClient } from '#core/api/apiClient.ts'
import type { ConversationFiles } from '#core/api/fileRecords.ts'

/**
 * Fetches the conversation's files, and refetches them when an answer begins and when it ends. The previous list stays
 * visible during a refetch.
 */
export function useConversationFiles(conversationId: string | undefined, streaming: boolean) {
  return useQuery({
    queryKey: ['archivos', conversationId, streaming],
    queryFn: () => apiClient.conversationFiles(conversationId ?? ''),
    enabled: Boolean(conversationId),
    staleTime: 5000,
    placeholderData: (previous, query) => (query?.queryKey[1] === conversationId ? previous : undefined),
  }).data
}

export const countFiles = (files?: ConversationFiles) => (files ? files.adjuntos.length + files.generados.length : 0)
