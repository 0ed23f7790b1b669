import { useQueryClient } from '@tanstack/react-query'
import { useMemo, useState } from 'react'
import { ignoreDoubleClick } from '#base/clicks.ts'
import { useIsMounted } from '#base/useIsMounted.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { assertUnchanged, type Snapshot } from '#core/api/concurrentChanges.ts'
import type { CrmActivity, CrmDeal, CrmStage } from '#core/api/crm.ts'
import { errorMessage } from '#core/api/errors.ts'
import { runUserAction } from '#core/api/write.ts'
import { refetchAfterWrite } from '#core/cacheKeys.ts'
import { announceChanges } from '#core/otherTabs.ts'
import { createBackgroundErrorReporter } from '#kit/actions/backgroundErrors.ts'
import { CRM_KEYS, stageOf } from '#workspaces/shared/crm.ts'

/**
 * Throws if a colleague has moved the deal since the user saw it, because moving it now could reopen a closed deal. The
 * error names the current stage, which is stored in `shown`, so that a second attempt with the same `shown` succeeds.
 */
export async function assertStageUnchanged({ id, title, currency }: CrmDeal, shown: Snapshot<CrmStage>) {
  const { data: shownStage } = shown
  const { deals } = await apiClient.crmWorkspace({ moneda: currency })
  shown.data = deals.find((deal) => deal.id === id)?.stage
  assertUnchanged(
    shown.data,
    shownStage,
    shown.data && `«${title}» ya está en ${stageOf(shown.data).label}, así que no hicimos nada.`,
  )
}

async function moveDealIfUnchanged(deal: CrmDeal, next: CrmStage) {
  await assertStageUnchanged(deal, { data: deal.stage })
  await apiClient.crmUpdateDeal(deal.id, { stage: next })
}

/**
 * Runs actions that take a single click, such as ticking off a task. Unlike `useAction`, several actions can run at
 * once, and only their records are disabled. Each action resolves to whether it succeeded.
 */
export function useQuickActions() {
  const cache = useQueryClient()
  const isMounted = useIsMounted()
  const [busy, setBusy] = useState<readonly string[]>([])
  const [error, setError] = useState<string>()

  const actions = useMemo(() => {
    async function run(id: string, write: () => Promise<unknown>, fallback: string) {
      ignoreDoubleClick()
      setBusy((ids) => [...ids, id])
      setError(undefined)
      const reportBackgroundError = createBackgroundErrorReporter()
      const succeeded = await runUserAction(write).then(
        () => true,
        (reason) => {
          const failure = errorMessage(reason, fallback)
          setError(failure)
          if (!isMounted()) reportBackgroundError(failure, reason)
          return false
        },
      )
      // Refetch after an error too, since a colleague may have deleted the record.
      const refetch = refetchAfterWrite(cache, CRM_KEYS)
      announceChanges()
      await refetch
      setBusy((ids) => ids.filter((other) => other !== id))
      return succeeded
    }
    return {
      move: (deal: CrmDeal, next: CrmStage) =>
        run(deal.id, () => moveDealIfUnchanged(deal, next), 'No pudimos mover la oportunidad.'),
      toggleDone: ({ id, done }: CrmActivity) =>
        run(id, () => apiClient.crmUpdateActivity(id, { done: !done }), 'No pudimos actualizar la tarea.'),
      remove: ({ id }: CrmActivity) =>
        run(id, () => apiClient.crmDeleteActivity(id), 'No pudimos eliminar la actividad.'),
    }
  }, [cache, isMounted])

  return { ...actions, busy, error }
}

export type QuickActions = ReturnType<typeof useQuickActions>

/**
 * Returns the props of a button that starts a quick action. While the action is running, the button does nothing, but
 * keeps keyboard focus.
 */
export const quickActionButtonProps = (busy: boolean, act: () => unknown) => ({
  'aria-disabled': busy,
  onClick: () => busy || act(),
})
