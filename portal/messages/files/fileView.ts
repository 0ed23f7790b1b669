import { useQuery } from '@tanstack/react-query'
import { apiClient } from '#core/api/apiClient.ts'
import { path, withQuery } from '#core/api/call.ts'
import type { Id } from '#core/api/commonRecords.ts'
import { apiUrl } from '#core/api/path.ts'
import { formatNumber } from '#locale/formatNumbers.ts'
import type { Language } from '#locale/language.ts'
import { filesTexts } from '#locale/texts/files.ts'
import { textsIn } from '#locale/translate.ts'

/** Fetches a preview of a conversation's file, as the server has prepared it. */
export function useFileView(conversationId: string | undefined, fileId: Id | undefined, enabled = true) {
  return useQuery({
    queryKey: ['archivo-vista', conversationId, fileId],
    queryFn: () => apiClient.conversationFileView(conversationId ?? '', fileId ?? ''),
    enabled: enabled && Boolean(conversationId && fileId),
    staleTime: 60_000,
    retry: 1,
  })
}

const fileApiPath = (conversationId: string, fileId: Id) => path`/conversations/${conversationId}/archivos/${fileId}`

export const fileUrl = (conversationId: string, fileId: Id) => apiUrl(fileApiPath(conversationId, fileId))

/**
 * Returns the URL of a file's content, to show it in the page. `faithful` requests the version that keeps the layout.
 */
export function inlineFileUrl(conversationId: string, fileId: Id, faithful = false): string {
  return apiUrl(withQuery(fileApiPath(conversationId, fileId), { inline: 1, fiel: faithful ? 1 : undefined }))
}

/** Returns a text such as "Se muestran 20 de 300 filas." */
export const shownOfText = (shown: number, total: number, language: Language) =>
  textsIn(language, filesTexts)('files.shown_of', { n: formatNumber(shown), total: formatNumber(total) })

export const firstRowsOnlyText = (shown: number, total: number, language: Language) =>
  textsIn(language, filesTexts)('files.rows_cut', { n: formatNumber(shown), total: formatNumber(total) })

export const rowsText = (rows: number, language: Language) =>
  textsIn(language, filesTexts)(rows === 1 ? 'files.one_row' : 'files.rows', { n: formatNumber(rows) })
