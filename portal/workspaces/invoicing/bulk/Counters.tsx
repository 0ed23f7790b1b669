import type { CurrencyTotal } from '#core/api/invoicing/batchRecords.ts'
import { classNames } from '#core/ui/classNames.ts'
import { formatAmount, formatCount } from '../invoice/amounts.ts'

const TONES = { ok: 'text-ok', warn: 'text-warn', accent: 'text-fixed-accent' }

/** `tone` is only used if the count is above zero. */
type Counter = { label: string; count: number; tone?: keyof typeof TONES }

export const Counters = ({ counters }: { counters: Counter[] }) => (
  <dl className="grid @lg:grid-cols-4 grid-cols-2 gap-2">
    {counters.map(({ label, count, tone }) => (
      <div key={label} className="rounded-control bg-soft px-3 py-2.5">
        <dt className="text-caption text-muted">{label}</dt>
        <dd className={classNames('figures text-figure', count ? tone && TONES[tone] : 'text-muted')}>
          {formatCount(count)}
        </dd>
      </div>
    ))}
  </dl>
)

export const ReviewedTotals = ({ totals }: { totals: CurrencyTotal[] }) => (
  <div className="flex flex-wrap gap-x-6 gap-y-1 text-muted empty:hidden">
    {totals.map(({ cents, currency }) => (
      <p key={currency}>
        Total revisado ·{' '}
        <span className="figures whitespace-nowrap font-semibold text-ink">{formatAmount(cents, currency)}</span>
      </p>
    ))}
  </div>
)
