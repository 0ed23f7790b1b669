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
