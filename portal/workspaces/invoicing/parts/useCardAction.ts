import { INVOICING_FAILURE } from '#core/api/invoicing/invoicingRequest.ts'
import { useAction } from '#kit/actions/useAction.ts'
import type { InvoicingAction } from './useInvoicingAction.ts'

export type PageActionProps = Pick<InvoicingAction, 'run' | 'busy'>

/**
 * Returns an action for one card of a page. While it runs, all other cards are busy too. Its result is shown in the
 * card, because the message of the page may be out of view.
 */
export function useCardAction(pageAction: PageActionProps): InvoicingAction {
  const card = useAction()
  const run: InvoicingAction['run'] = async (task, options) => {
    let hasSucceeded = false
    await pageAction.run(async () => {
      hasSucceeded = await card.run(task, { fallback: INVOICING_FAILURE, ...options })
    })
    return hasSucceeded
  }
  return { ...card, busy: pageAction.busy, run }
}
