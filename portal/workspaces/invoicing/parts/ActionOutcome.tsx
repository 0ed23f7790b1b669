import { useEffect, useRef } from 'react'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import type { InvoicingRunner } from './useInvoicingRunner.ts'

/** Shows the result of an action. Scrolls it into view, because the action may have been started far down a list. */
export function ActionOutcome(runner: InvoicingRunner) {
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
 * Shows the result of an action that `useCardRunner` has run. Passes on whether this card's own action is running. The
 * runner's `busy` is also true during an action of another card, and the page would scroll back to this card afterwards.
 */
export const CardActionOutcome = (runner: InvoicingRunner & { busyLabel?: string }) => (
  <ActionOutcome {...runner} busy={runner.running !== undefined} />
)
