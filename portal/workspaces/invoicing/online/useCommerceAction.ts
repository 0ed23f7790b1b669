import { type InvoicingRunner, useInvoicingRunner } from '../parts/useInvoicingRunner.ts'

/**
 * Runs marketplace actions. They can also create invoice drafts and change connections, so this refetches those too.
 */
export function useCommerceAction(): InvoicingRunner {
  const runner = useInvoicingRunner()
  return {
    ...runner,
    run: (task, options) => runner.run(task, { refresh: ['commerce', 'invoicing', 'platforms'], ...options }),
  }
}
