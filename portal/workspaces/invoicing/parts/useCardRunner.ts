import { INVOICING_FAILURE } from '#core/api/invoicing/invoicingRequest.ts'
import { useAction } from '#kit/actions/useAction.ts'
import type { InvoicingRunner } from './useInvoicingRunner.ts'

export type PageRunner = Pick<InvoicingRunner, 'run' | 'busy'>

/** Runs as an action of the page, but keeps the outcome for a line in the card: the page's own may be screens away. */
export function useCardRunner(page: PageRunner): InvoicingRunner {
  const card = useAction()
  const run: InvoicingRunner['run'] = async (task, options) => {
    let worked = false
    await page.run(async () => {
      worked = await card.run(task, { fallback: INVOICING_FAILURE, ...options })
    })
    return worked
  }
  return { ...card, busy: page.busy, run }
}
