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
 * The result of an action of `useCardRunner`. There, `busy` is true during every action of the page, so this uses
 * `running`: otherwise an action in another card would scroll back to this message.
 */
export const CardActionOutcome = (runner: InvoicingRunner & { busyLabel?: string }) => (
  <ActionOutcome {...runner} busy={runner.running !== undefined} />
)
