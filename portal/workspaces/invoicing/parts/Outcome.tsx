import { useEffect, useRef } from 'react'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import type { InvoicingRunner } from './useInvoicingRunner.ts'

/** An action may have been taken far down a list: its outcome comes into sight. */
export function Outcome(runner: InvoicingRunner) {
  const box = useRef<HTMLDivElement>(null)
  const shown = !runner.busy && (runner.error || runner.notice)
  useEffect(() => {
    if (shown) box.current?.scrollIntoView({ block: 'nearest' })
  }, [shown])
  return (
    <div ref={box} className="scroll-mt-4 empty:hidden">
      <ActionLine {...runner} />
    </div>
  )
}

/** For a `useCardRunner`, whose `busy` is the page's: an action in another card must not bring this line back in sight. */
export const CardOutcome = (runner: InvoicingRunner & { busyLabel?: string }) => (
  <Outcome {...runner} busy={runner.running !== undefined} />
)
