import { useQuery, useQueryClient } from '@tanstack/react-query'
import { apiClient } from '#core/api/apiClient.ts'
import type { AssistantChoices, AssistantOptions } from '#core/api/knowledge.ts'
import { announceChanges } from '#core/otherTabs.ts'
import { useCurrentUser } from '#core/session.ts'
import { useAction } from '#kit/actions/useAction.ts'
import { composerTexts } from '#locale/texts/composer.ts'
import { useTexts } from '#locale/translate.ts'

/**
 * Loads and saves the user's approval mode. Block sending while the mode is `saving`, and pause the queue when
 * `onNotSaved` is called. Otherwise the agent would work in the wrong mode. Do not block sending while the mode is
 * loading, because the server applies the stored mode.
 */
export function useAssistantChoices(onNotSaved: () => void) {
  const t = useTexts(composerTexts)
  const cache = useQueryClient()
  const action = useAction()
  const user = useCurrentUser()
  const queryKey = ['assistant-options', user?.org ?? '', user?.username ?? ''] as const
  const { data, isFetching } = useQuery({
    queryKey,
    queryFn: () => apiClient.assistantChoices(),
    enabled: Boolean(user?.username),
    staleTime: 60_000,
    // The user may have changed the mode on another device.
    refetchOnWindowFocus: true,
    retry: false,
  })

  async function change(options: AssistantOptions) {
    let before: AssistantChoices | undefined
    const saved = await action.run(async () => {
      await cache.cancelQueries({ queryKey })
      before = cache.getQueryData<AssistantChoices>(queryKey)
      cache.setQueryData(queryKey, before && { ...before, options })
      cache.setQueryData(queryKey, await apiClient.saveAssistantChoices(options))
    })
    // Tell the other tabs to show the new mode, because the server applies it to their messages too.
    announceChanges()
    if (saved) return
    cache.setQueryData(queryKey, before)
    void cache.invalidateQueries({ queryKey })
    onNotSaved()
  }

  return {
    data: Array.isArray(data?.models) ? data : undefined,
    busy: action.busy || isFetching,
    saving: action.busy,
    error: action.error ? t('approval.save_failed') : '',
    change,
  }
}
