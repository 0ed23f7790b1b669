import { useQuery } from '@tanstack/react-query'
import { apiClient } from '#core/api/apiClient.ts'
import type { ConversationFiles } from '#core/api/fileRecords.ts'

/** Read again when an answer begins and when it ends; meanwhile the conversation's previous list stays. */
export function useConversationFiles(conversationId: string | undefined, streaming: boolean) {
  return useQuery({
    queryKey: ['archivos', conversationId, streaming],
    queryFn: () => apiClient.conversationFiles(conversationId ?? ''),
    enabled: Boolean(conversationId),
    staleTime: 5000,
    placeholderData: (previous, query) => (query?.queryKey[1] === conversationId ? previous : undefined),
  })
}

export const fileCount = (files?: ConversationFiles) => (files ? files.adjuntos.length + files.generados.length : 0)
