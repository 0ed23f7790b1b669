import type { AgingBucketTotal } from '#core/api/periodCloseRecords.ts'
import { AlertCircleIcon, ClockIcon } from '#locale/brivokUiIcons.ts'
import { TileButton } from '../../shared/page/TileButton.tsx'
import { formatCount, useReconciliationTexts } from '../useReconciliationTexts.ts'
import { agingBucketLabels } from './closeLabels.ts'
import type { PeriodCloseActions } from './usePeriodCloseActions.ts'

type Props = {
  aging: AgingBucketTotal[]
  formatCents: PeriodCloseActions['formatCents']
  chosen: string
  onChoose: (bucket: string) => void
}

export function AgingCards({ aging, formatCents, chosen, onChoose }: Props) {
  const t = useReconciliationTexts()
  const labels = agingBucketLabels(t)
  return (
    <div className="grid @2xl:grid-cols-4 grid-cols-2 gap-3 max-sm:gap-2">
      {aging.map(({ bucket, cantidad, importeAbsCentavos }) => {
        const overdue = bucket === 'mas_30' && cantidad > 0
        return (
          <TileButton
            key={bucket}
            label={labels[bucket] ?? bucket}
            value={formatCount(cantidad, t)}
            detail={<span className="figures">{formatCents(importeAbsCentavos)}</span>}
            {...(overdue ? { icon: AlertCircleIcon, tone: 'red', valueClassName: 'text-bad' } : { icon: ClockIcon })}
            pressed={bucket === chosen}
            onClick={() => onChoose(bucket === chosen ? '' : bucket)}
          />
        )
      })}
    </div>
  )
}
