import { useEffect, useRef } from 'react'
import type { ExampleMatch } from '#core/api/bankAccountingRecords.ts'
import { CheckIcon } from '#locale/brivokUiIcons.ts'
import { MISSING } from '#locale/formatNumbers.ts'
import { SIDES } from '../movements.ts'
import type { FormatRunTotal } from '../run/useMovementPages.ts'
import { formatCount, useReconciliationTexts } from '../useReconciliationTexts.ts'
import type { WalkthroughStep } from './walkthroughSteps.ts'

const BUBBLES = {
  passed: 'bg-ok-soft text-ok',
  current: 'bg-accent text-accent-foreground',
  ahead: 'bg-soft text-muted',
}

function MatchTile({ match, formatTotal }: { match: ExampleMatch; formatTotal: FormatRunTotal }) {
  const t = useReconciliationTexts()
  return (
    <div className="rounded-compact bg-surface px-3 py-2 text-caption">
      <p className="font-semibold">{match.titulo || t.pair('Coincidencia', 'Match')}</p>
      <p className="tabular-nums">{SIDES.map((side) => formatTotal(match[`importe_${side}`])).join(' ↔ ')}</p>
      <p className="text-muted">{SIDES.map((side) => match[side]?.[0]?.concepto || MISSING).join(' · ')}</p>
    </div>
  )
}

type Props = {
  step: WalkthroughStep
  formatTotal: FormatRunTotal
  number: number
  state: keyof typeof BUBBLES
  onClick: () => void
}

export function StepLine({ step, formatTotal, number, state, onClick }: Props) {
  const t = useReconciliationTexts()
  const line = useRef<HTMLLIElement>(null)
  const isCurrent = state === 'current'

  useEffect(() => {
    if (isCurrent) line.current?.scrollIntoView({ block: 'nearest' })
  }, [isCurrent])

  return (
    <li ref={line} className={`scroll-my-3 rounded-control ${isCurrent ? 'bg-accent-soft/60' : 'hover:bg-soft'}`}>
      <button
        type="button"
        aria-current={isCurrent ? 'step' : undefined}
        onClick={onClick}
        className="flex w-full items-center gap-3 rounded-control px-3 py-1.5 text-left"
      >
        <span className={`grid size-6 shrink-0 place-items-center rounded-full text-pill ${BUBBLES[state]}`}>
          {state === 'passed' ? <CheckIcon className="size-3.5" /> : number}
        </span>
        <span className="grid min-h-8.5 min-w-0 flex-1 grid-cols-1 content-center">
          <span className="wrap-anywhere font-semibold text-compact">{step.title}</span>
          {!isCurrent && <span className="truncate text-caption text-muted">{step.detail}</span>}
        </span>
        {typeof step.count === 'number' && (
          <span className="figures font-semibold text-compact">{formatCount(step.count, t)}</span>
        )}
      </button>
      {isCurrent && (
        <div className="wrap-anywhere -mt-1.5 grid grid-cols-1 gap-2 pr-3 pb-3 pl-12">
          <p className="whitespace-pre-line text-note">{step.detail}</p>
          {step.matches?.map((match) => (
            <MatchTile key={match.id ?? step.key} match={match} formatTotal={formatTotal} />
          ))}
        </div>
      )}
    </li>
  )
}
