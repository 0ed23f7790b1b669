import { useEffect, useRef } from 'react'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import type { InvoicingAction } from './useInvoicingAction.ts'

/** Shows the result of an action. Scrolls it into view, because the action may have been started far down a list. */
export function ActionOutcome(runner: InvoicingAction) {
  const box = useRef<HTMLDivElement>(null)
  const message = !runner.busy && (runner.error || runner.notice)
  useEffect(() => {
    if (message) box.current?.scrollIntoView({ block: 'nearest' })
  }, [message])
  return (
    <div ref={box} className="scroll-mt-4 empty:hidden">
      <ActionLine {...runner} />
    </div>
  )
}

/**
 * Shows the result of an action from `useCardAction`. Its `busy` is also true while another card's action runs, so use
 * `running`. Otherwise the page would scroll to this card whenever another action ends.
 */
export const CardActionOutcome = (runner: InvoicingAction & { busyLabel?: string }) => (
  <ActionOutcome {...runner} busy={runner.running !== undefined} />
)
