import { useCallback } from 'react'
import { useRestoreFocusAfterBusy } from '#base/lostFocus.ts'
import { INVOICING_FAILURE } from '#core/api/invoicing/invoicingRequest.ts'
import { useAction } from '#kit/actions/useAction.ts'

type Action = ReturnType<typeof useAction>

/**
 * Like `useAction`, but refetches all invoicing data afterwards, and returns the focus to the clicked button, which is
 * disabled while the action is running.
 */
export function useInvoicingAction(fallback = INVOICING_FAILURE): Action {
  const { run, ...state } = useAction()
  const runAndRefresh = useCallback<Action['run']>(
    (task, options) => run(task, { fallback, refresh: ['invoicing'], ...options }),
    [run, fallback],
  )
  useRestoreFocusAfterBusy(state.busy)
  return { ...state, run: runAndRefresh }
}

export type InvoicingAction = Action
