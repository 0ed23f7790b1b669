import { type InvoicingRunner, useInvoicingRunner } from '../parts/useInvoicingRunner.ts'

/** A marketplace action also makes drafts, and changes the connections that the settings list. */
export function useCommerceAction(): InvoicingRunner {
  const runner = useInvoicingRunner()
  return {
    ...runner,
    run: (task, options) => runner.run(task, { refresh: ['commerce', 'invoicing', 'platforms'], ...options }),
  }
}
