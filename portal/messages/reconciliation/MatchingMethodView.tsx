import { classNames } from '#core/ui/classNames.ts'
import { formatPeriod } from '#locale/formatDates.ts'
import { formatNumber } from '#locale/formatNumbers.ts'
import { Overline } from '../cards/parts/CardFrame.tsx'
import type { Reconciliation } from './normaliseReconciliationCard.ts'

const ACCENT_SHADES = ['bg-accent', 'bg-accent/70', 'bg-accent/45', 'bg-accent/25']
const MAX_FULL_MONTH_LABELS = 10

const colorClassForKind = (index: number) => ACCENT_SHADES[index] ?? 'bg-line'

function MatchKindsChart({ kinds }: Pick<Reconciliation, 'kinds'>) {
  const sum = kinds.reduce((all, { count }) => all + count, 0) || 1
  const description = kinds.map(({ label, count }) => `${label}: ${formatNumber(count)}`).join('. ')
  return (
    <>
      <div role="img" aria-label={description} className="flex h-2 gap-px overflow-hidden rounded-full">
        {kinds.map(({ count }, index) => (
          <div key={index} style={{ flexGrow: count }} className={colorClassForKind(index)} />
        ))}
      </div>
      <ul className="space-y-1 text-compact">
        {kinds.map(({ label, count }, index) => (
          <li key={index} className="flex items-baseline gap-2">
            <span className={classNames('size-2 shrink-0 rounded-full', colorClassForKind(index))} />
            <span className="flex-1">{label}</span>
            <span className="figures font-semibold">{formatNumber(count)}</span>
            <span className="figures w-12 text-right text-muted">({Math.round((100 * count) / sum)}%)</span>
          </li>
        ))}
      </ul>
    </>
  )
}

function MonthlyMatchesChart({ months }: Pick<Reconciliation, 'months'>) {
  const highest = Math.max(1, ...months.map(({ paired, unpaired }) => paired + unpaired))
  const height = (count: number) => ({ height: `${(100 * count) / highest}%` })
  const descriptions = months.map(
    ({ month, paired, unpaired }) =>
      `${formatPeriod(month)}: ${formatNumber(paired)} cruzados, ${formatNumber(unpaired)} sin cruzar`,
  )
  return (
    <div role="img" aria-label={descriptions.join('. ')} className="flex gap-1">
      {months.map(({ month, paired, unpaired }, index) => (
        <div key={index} title={descriptions[index]} className="flex min-w-0 flex-1 flex-col items-center gap-1">
          <div className="flex h-14 w-full max-w-12 flex-col justify-end">
            <div style={height(unpaired)} className="bg-warn/45" />
            <div style={height(paired)} className="bg-accent" />
          </div>
          <span className="wrap-normal max-w-full overflow-hidden text-center font-medium text-muted text-pill">
            {formatPeriod(month).slice(0, months.length > MAX_FULL_MONTH_LABELS ? 3 : undefined)}
          </span>
        </div>
      ))}
    </div>
  )
}

export function MatchingMethodView({ kinds, months, a }: Reconciliation) {
  return (
    <>
      {kinds.length > 0 && <MatchKindsChart kinds={kinds} />}
      {months.length > 1 && (
        <>
          <Overline>{a.label} mes por mes</Overline>
          <MonthlyMatchesChart months={months} />
        </>
      )}
    </>
  )
}
