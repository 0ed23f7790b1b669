import { INVOICING_FAILURE } from '#core/api/invoicing/invoicingRequest.ts'
import { useAction } from '#kit/actions/useAction.ts'
import type { InvoicingRunner } from './useInvoicingRunner.ts'

export type PageRunner = Pick<InvoicingRunner, 'run' | 'busy'>

/**
 * Runs an action of the page, but keeps its result for a message in the card, because the message of the page may be
 * far away.
 */
export function useCardRunner(page: PageRunner): InvoicingRunner {
  const card = useAction()
  const run: InvoicingRunner['run'] = async (task, options) => {
    let hasSucceeded = false
    await page.run(async () => {
      hasSucceeded = await card.run(task, { fallback: INVOICING_FAILURE, ...options })
    })
    return hasSucceeded
  }
  return { ...card, busy: page.busy, run }
}
