import { useCallback } from 'react'
import { useFocusAfterBusy } from '#base/lostFocus.ts'
import { INVOICING_FAILURE } from '#core/api/invoicing/invoicingRequest.ts'
import { useAction } from '#kit/actions/useAction.ts'

type Action = ReturnType<typeof useAction>

/**
 * Like `useAction`, but refetches all invoicing data after an action, and returns the focus to the button that was
 * disabled. The page has one, and a tab or a card may have its own.
 */
export function useInvoicingRunner(fallback = INVOICING_FAILURE): Action {
  const { run, ...state } = useAction()
  const runAndRefresh = useCallback<Action['run']>(
    (task, options) => run(task, { fallback, refresh: ['invoicing'], ...options }),
    [run, fallback],
  )
  useFocusAfterBusy(state.busy)
  return { ...state, run: runAndRefresh }
}

export type InvoicingRunner = Action
