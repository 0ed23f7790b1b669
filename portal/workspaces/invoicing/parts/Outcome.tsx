import { useEffect, useRef } from 'react'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import type { InvoicingRunner } from './useInvoicingRunner.ts'

/** Shows the result of an action. Scrolls it into view, because the action may have been started far down a list. */
export function Outcome(runner: InvoicingRunner) {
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
 * The result of an action of `useCardRunner`, whose `busy` applies to the whole page. Uses `running` instead, so that
 * an action in another card does not scroll back to this message.
 */
export const CardOutcome = (runner: InvoicingRunner & { busyLabel?: string }) => (
  <Outcome {...runner} busy={runner.running !== undefined} />
)
