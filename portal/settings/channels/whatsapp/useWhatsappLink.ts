import { useQuery } from '@tanstack/react-query'
import { apiClient } from '#core/api/apiClient.ts'
import { useAction } from '#kit/actions/useAction.ts'

const refresh = ['whatsapp-me', 'whatsapp-operator', 'whatsapp-groups'] as const

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<(typeof refresh)[number]> {}
}

/**
 * Fetches whether the user's phone is linked, the state of the number that all companies share, and the user's groups
 * with that number. Use `run` for every change, so that this data is refetched.
 */
export function useWhatsappLink() {
  const action = useAction()
  // Poll, because the user links WhatsApp on the phone, and the portal receives no event for that.
  const me = useQuery({
    queryKey: ['whatsapp-me'],
    queryFn: () => apiClient.whatsappMe(),
    refetchInterval: 10_000,
    staleTime: 0,
  })
  const state = me.data?.estado ?? 'offline'
  const isOperator = Boolean(me.data?.operador)
  const hasGroups = Boolean(me.data?.vinculado) && state === 'connected'
  const operator = useQuery({
    queryKey: ['whatsapp-operator'],
    queryFn: () => apiClient.whatsappOperator(),
    enabled: isOperator,
    refetchInterval: 3000,
    staleTime: 0,
  })
  const groups = useQuery({
    queryKey: ['whatsapp-groups'],
    queryFn: () => apiClient.whatsappGroups(),
    enabled: hasGroups,
  })

  const failed = [me, ...(isOperator ? [operator] : []), ...(hasGroups ? [groups] : [])].filter(
    (query) => query.isError,
  )

  return {
    mine: me.data,
    checking: me.isPending,
    state,
    operator: isOperator ? { qr: operator.data?.qr } : undefined,
    groups: hasGroups ? groups : undefined,
    retry: failed.length > 0 ? () => failed.map((query) => query.refetch()) : undefined,
    error: action.error,
    busy: action.busy,
    run: (task: () => Promise<unknown>) => action.run(task, { refresh }),
  }
}

export type WhatsappLink = ReturnType<typeof useWhatsappLink>
