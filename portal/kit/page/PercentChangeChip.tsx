import { Pill } from '#core/ui/Pill.tsx'
import { formatNumber, MISSING } from '#locale/formatNumbers.ts'

/** Shows a relative change. `v` is a ratio: 0.1 means 10 %. The color tells whether the change is good news. */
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
