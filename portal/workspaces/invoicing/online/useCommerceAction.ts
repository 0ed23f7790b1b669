import { type InvoicingAction, useInvoicingAction } from '../parts/useInvoicingAction.ts'

/** Like `useInvoicingAction`, but also refetches the data of marketplaces and connected platforms. */
export function useCommerceAction(): InvoicingAction {
  const runner = useInvoicingAction()
  return {
    ...runner,
    run: (task, options) => runner.run(task, { refresh: ['commerce', 'invoicing', 'platforms'], ...options }),
  }
}
