import { Pill } from '#core/ui/Pill.tsx'
import { formatNumber, MISSING } from '#locale/formatNumbers.ts'

/** A relative change, given as a ratio. Its color shows whether it is good news. */
export function PercentChangeChip({ v, upIsGood = true }: { v?: number | null; upIsGood?: boolean }) {
  if (v == null || !Number.isFinite(v)) return <span className="text-muted">{MISSING}</span>
  if (v === 0) return <Pill className="figures">0 %</Pill>
  const size = Math.abs(v)
  return (
    <Pill tone={v > 0 === upIsGood ? 'ok' : 'bad'} className="figures">
      {`${v > 0 ? '+' : '−'}${formatNumber(size * 100, size < 0.1 ? 1 : 0)} %`}
    </Pill>
  )
}
