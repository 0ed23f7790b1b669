import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { apiClient } from '#core/api/apiClient.ts'
import type { AssistantChoices, AssistantOptions } from '#core/api/knowledge.ts'
import { useCurrentUser } from '#core/session.ts'
import { composerTexts } from '#locale/texts/composer.ts'
import { useTexts } from '#locale/translate.ts'

/**
 * The user's approval mode. No message may go out while it is `saving`, nor by itself after `onNotSaved`: the agent
 * would act under the wrong one. Reading it holds nothing back, since the server applies the mode that it has.
 */
export function useAssistantChoices(onNotSaved: () => void) {
  const t = useTexts(composerTexts)
  const cache = useQueryClient()
  const user = useCurrentUser()
  const queryKey = ['assistant-options', user?.org ?? '', user?.username ?? ''] as const
  const { data, isFetching } = useQuery({
    queryKey,
    queryFn: () => apiClient.assistantChoices(),
    enabled: Boolean(user?.username),
    staleTime: 60_000,
    retry: false,
  })

  const save = useMutation({
    mutationFn: (options: AssistantOptions) => apiClient.saveAssistantChoices(options),
    async onMutate(options) {
      await cache.cancelQueries({ queryKey })
      const before = cache.getQueryData<AssistantChoices>(queryKey)
      cache.setQueryData(queryKey, before && { ...before, options })
      return before
    },
    onSuccess: (saved) => cache.setQueryData(queryKey, saved),
    onError(_error, _options, before) {
      cache.setQueryData(queryKey, before)
      onNotSaved()
    },
  })

  return {
    data: Array.isArray(data?.models) ? data : undefined,
    busy: save.isPending || isFetching,
    saving: save.isPending,
    error: save.isError ? t('approval.save_failed') : '',
    change: (options: AssistantOptions) => save.mutate(options),
  }
}
