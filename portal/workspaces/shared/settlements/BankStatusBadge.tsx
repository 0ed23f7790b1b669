import type { BankCreditStatus } from '#core/api/settlementRecords.ts'
import { classNames } from '#core/ui/classNames.ts'
import { Pill, type PillTone } from '#core/ui/Pill.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { useSettlementTexts } from './settlementLabels.ts'

const TONES: Record<BankCreditStatus, PillTone> = {
  conciliada: 'ok',
  atrasada: 'bad',
  pendiente: 'warn',
  futuro: 'neutral',
  sin_banco: 'neutral',
  sin_cruzar: 'neutral',
}

type Props = {
  status: BankCreditStatus | null | undefined
  /** The day on which the bank credits the money. */
  fecha?: string | null
  /** Returns other labels for the six states, for screens that name them differently. */
  labelOf?: (status: BankCreditStatus) => string
  className?: string
}

/** Shows whether the money of a settlement has arrived at the bank. An unknown state is shown as the server sent it. */
export function BankStatusBadge({ status, fecha, labelOf, className }: Props) {
  const t = useSettlementTexts()
  if (!status) return null
  const known = Object.hasOwn(TONES, status)
  return (
    <div className={classNames('inline-flex flex-col items-center align-middle', className)}>
      {known ? (
        <Pill tone={TONES[status]}>{labelOf?.(status) ?? t(`settlement.bank_${status}`)}</Pill>
      ) : (
        <Pill>{status}</Pill>
      )}
      {fecha && <span className="figures font-normal text-caption text-muted">{formatDate(fecha)}</span>}
    </div>
  )
}
