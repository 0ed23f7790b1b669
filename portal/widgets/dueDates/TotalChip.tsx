import type { Amount } from '#core/api/widgetRecords.ts'
import { formatMoney } from '#locale/formatNumbers.ts'
import { MissingAmountBadge } from '../months/MissingAmountBadge.tsx'

const TONES = { bad: 'bg-bad-soft text-bad', warn: 'bg-warn-soft text-warn', ok: 'bg-ok-soft text-ok' }

type Props = { label: string; value: Amount; tone: keyof typeof TONES; currency?: string; missing?: number }

/** A total with its label. Gray if the total is zero or missing, because nothing needs the user's attention. */
export const TotalChip = ({ label, value, tone, currency, missing }: Props) => (
  <div className={`rounded-control px-3 py-1.5 @max-[561px]:flex-auto ${value ? TONES[tone] : 'bg-soft text-muted'}`}>
    <p className="text-pill uppercase tracking-wide">{label}</p>
    <p className="flex items-center gap-1.5">
      <b className="figures text-card">{formatMoney(value, currency)}</b>
      <MissingAmountBadge count={missing} total={value} />
    </p>
  </div>
)
