import type { ReactNode } from 'react'
import { capitalize, joinWithDots } from '#base/text.ts'
import type { BillingCycle } from '#core/api/invoicing/batchRecords.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { Warning } from '#kit/actions/Warning.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { Counters, ReviewedTotals } from '../bulk/Counters.tsx'
import { issuerModeLabel } from '../bulk/labels.ts'
import { CycleStatePill } from './cycleStates.tsx'

export const countProblems = ({ counts }: BillingCycle) => counts.exceptions + counts.rejected

/**
 * The progress of a cycle: what is issued, what is pending and what needs attention. `children` are the buttons for the
 * next steps.
 */
export function CycleSummary({ cycle, children }: { cycle: BillingCycle; children: ReactNode }) {
  const { name, issuer, from, to, mode, dualControl, state, counts } = cycle
  return (
    <TitledCard
      title={name}
      description={joinWithDots(
        issuer,
        `${formatDate(from)} a ${formatDate(to)}`,
        capitalize(issuerModeLabel(mode)),
        dualControl && 'Doble control',
      )}
    >
      <div className="grid grid-cols-1 gap-3.5 px-4.5 pt-2 pb-4.5">
        <Counters
          counters={[
            { label: 'Listos', count: counts.ready },
            { label: 'Emitidos', count: counts.issued, tone: 'ok' },
            { label: 'En proceso', count: counts.checking + counts.pending, tone: 'accent' },
            { label: 'Para revisar', count: countProblems(cycle), tone: 'warn' },
          ]}
        />
        <ReviewedTotals totals={cycle.totals} />
        {cycle.error && <Warning>{cycle.error}</Warning>}
        <div className="grid grid-cols-1 gap-2.5 border-t pt-3.5">
          <div role="status" className="flex">
            {state === 'released' && !counts.pending ? (
              <Pill tone="ok">Revisión de resultados</Pill>
            ) : (
              <CycleStatePill state={state} />
            )}
          </div>
          <div className="flex flex-wrap items-center gap-2 print:hidden">{children}</div>
        </div>
      </div>
    </TitledCard>
  )
}
