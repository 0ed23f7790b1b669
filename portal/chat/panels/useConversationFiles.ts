import { useQuery } from '@tanstack/react-query'
import { apiClient } from '#core/api/apiClient.ts'
import { isNotFound } from '#core/api/errors.ts'
import type { ConversationFiles } from '#core/api/fileRecords.ts'

/** Returns no files for a deleted conversation. The chat screen already shows that error. */
function emptyIfNotFound(error: unknown): ConversationFiles {
  if (isNotFound(error)) return { adjuntos: [], generados: [] }
  throw error
}

/**
 * Fetches the conversation's files, and refetches them when an answer begins and when it ends. The previous list stays
 * visible during a refetch.
 */
export function useConversationFiles(conversationId: string | undefined, streaming: boolean) {
  return useQuery({
    queryKey: ['archivos', conversationId, streaming],
    queryFn: () => apiClient.conversationFiles(conversationId ?? '').catch(emptyIfNotFound),
    enabled: Boolean(conversationId),
    staleTime: 5000,
    placeholderData: (previous, query) => (query?.queryKey[1] === conversationId ? previous : undefined),
  })
}

export type FilesQuery = ReturnType<typeof useConversationFiles>

export const countFiles = (files?: ConversationFiles) => (files ? files.adjuntos.length + files.generados.length : 0)

/** Whether the panel has something to show: files, or an error while loading them, also during a retry. */
export const hasFilesPanel = ({ data, errorUpdateCount }: FilesQuery) =>
  data ? countFiles(data) > 0 : errorUpdateCount > 0
