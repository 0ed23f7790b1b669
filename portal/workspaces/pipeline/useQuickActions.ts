import { useQueryClient } from '@tanstack/react-query'
import { useMemo, useState } from 'react'
import { onFirstClick } from '#base/doubleClick.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { CrmActivity, CrmDeal, CrmStage } from '#core/api/crm.ts'
import { errorMessage, isOutage } from '#core/api/errors.ts'
import { refreshKeys } from '#core/cacheKeys.ts'
import { CRM_KEYS } from '#workspaces/shared/crm.ts'

/**
 * The writes that take one click. Unlike those of `useAction` they do not wait for each other, since tasks are ticked
 * off in a row: only the record that is being written rests. Each answers whether it worked.
 */
export function useQuickActions() {
  const cache = useQueryClient()
  const [busy, setBusy] = useState<readonly string[]>([])
  const [error, setError] = useState<string>()

  const actions = useMemo(() => {
    async function run(id: string, write: () => Promise<unknown>, fallback: string) {
      setBusy((ids) => [...ids, id])
      setError(undefined)
      try {
        await write()
        await refreshKeys(cache, CRM_KEYS)
        return true
      } catch (failure) {
        setError(errorMessage(failure, fallback))
        // Only a refusal proves that nothing was written.
        if (isOutage(failure)) void refreshKeys(cache, CRM_KEYS)
        return false
      } finally {
        setBusy((ids) => ids.filter((other) => other !== id))
      }
    }
    return {
      move: ({ id }: CrmDeal, stage: CrmStage) =>
        run(id, () => apiClient.crmUpdateDeal(id, { stage }), 'No pudimos mover la oportunidad.'),
      tick: ({ id, done }: CrmActivity) =>
        run(id, () => apiClient.crmUpdateActivity(id, { done: !done }), 'No pudimos actualizar la tarea.'),
      remove: ({ id }: CrmActivity) =>
        run(id, () => apiClient.crmDeleteActivity(id), 'No pudimos eliminar la actividad.'),
    }
  }, [cache])

  return { ...actions, busy, error }
}

export type QuickActions = ReturnType<typeof useQuickActions>

/**
 * For the button of such a write. It rests without losing the focus, and takes no second click of a double one, which
 * would hit the record that has slid into its place.
 */
export const quickButton = (busy: boolean, act: () => unknown) => ({
  'aria-disabled': busy,
  onClick: onFirstClick(() => busy || act()),
})
