/*
 * Supplies a row with the actions that rename, share and delete its conversation, and with the
 * title to show meanwhile. Each action is a mutation that sends its request through runUserAction
 * and then refetches the list.
 */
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

export function useConversationActions({ id, title, compartida }: ConversationSummary) {
  const t = useTexts(navTexts)
  const cache = useQueryClient()
  const navigate = useNavigate()
  const isOpen = useMatch('/c/:id')?.params.id === id
  // Refetch the list after an error too, because the server may have done the work before the connection broke.
  const onSettled = () => cache.invalidateQueries({ queryKey })
  // `onSettled` returns the promise of the refetch, so the mutation stays pending until the list
  // is up to date. The old title therefore does not flash up between saving and refetching.
  const rename = useMutation({
    onSettled,
    mutationFn: (name: string) => runUserAction(() => apiClient.renameConversation(id, name)),
  })
  const share = useMutation({
    onSettled,
    mutationFn: (shared: boolean) => runUserAction(() => apiClient.shareConversation(id, shared)),
  })
  // Only `mutate` is taken out, because it is stable while the mutation object is not. This keeps
  // confirmDelete stable for the memoized menu.
  const { mutate: remove } = useMutation({
    onSettled,
    mutationFn: () => runUserAction(() => apiClient.deleteConversation(id)),
    async onSuccess() {
      // The open page is left before its conversation is forgotten. Replacing the history entry
      // keeps the back button from returning to the deleted chat.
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
    rename: rename.mutate,
    share: share.mutate,
    confirmDelete,
  }
}
