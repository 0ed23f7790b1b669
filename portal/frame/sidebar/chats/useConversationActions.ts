import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useCallback } from 'react'
import { useMatch, useNavigate } from 'react-router'
import { forgetConversation } from '#conversations/loading.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { ConversationSummary } from '#core/api/conversationRecords.ts'
import { runUserAction } from '#core/api/write.ts'
import { conversationsQuery } from '#core/queries.ts'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { navTexts } from '#locale/texts/nav.ts'
import { useTexts } from '#locale/translate.ts'

const { queryKey } = conversationsQuery

/** When a new action begins, `onError` is called with undefined. */
export function useConversationActions(
  { id, title, compartida }: ConversationSummary,
  onError: (failure: unknown) => void,
) {
  const t = useTexts(navTexts)
  const cache = useQueryClient()
  const navigate = useNavigate()
  const isOpen = useMatch('/c/:id')?.params.id === id
  const outcome = {
    onMutate: () => onError(undefined),
    onError: (failure: unknown) => onError(failure),
    // After an error too, because the server may have done the work before the connection broke.
    onSettled: () => cache.invalidateQueries({ queryKey }),
  }
  const rename = useMutation({
    ...outcome,
    mutationFn: (name: string) => runUserAction(() => apiClient.renameConversation(id, name)),
  })
  const share = useMutation({
    ...outcome,
    mutationFn: (shared: boolean) => runUserAction(() => apiClient.shareConversation(id, shared)),
  })
  const { mutate: remove } = useMutation({
    ...outcome,
    mutationFn: () => runUserAction(() => apiClient.deleteConversation(id)),
    async onSuccess() {
      if (isOpen) await navigate('/', { replace: true })
      forgetConversation(id)
    },
  })

  const confirmDelete = useCallback(async () => {
    const question = t('nav.eliminar_pregunta', { titulo: title })
    const message = compartida ? `${question} ${t('nav.eliminar_a_otros')}` : question
    if (await confirmDialog({ message, danger: true, language: t.language })) remove()
  }, [t, title, compartida, remove])

  return {
    title: rename.isPending ? rename.variables : title,
    rejectedName: rename.isError ? rename.variables : undefined,
    rename: rename.mutate,
    share: share.mutate,
    confirmDelete,
  }
}
