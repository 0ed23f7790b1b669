import type { FeeSlaItem } from '#core/api/periodCloseRecords.ts'
import { Pill } from '#core/ui/Pill.tsx'
import type { Columns } from '#kit/table/columns.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatCents, MISSING } from '#locale/formatNumbers.ts'
import type { Cents } from '#locale/money.ts'
import { TwoLineCell } from '../../shared/page/RecordTable.tsx'
import type { Texts } from '../useReconciliationTexts.ts'
import { formatBasisPoints, paymentMediaLabels } from './contractTerms.ts'

const dates = ({ fechaPresentacion, fechaPago }: FeeSlaItem) =>
  [fechaPresentacion, fechaPago].filter(Boolean).map(formatDate).join(' → ')

const fee = (cents: Cents | null, points: number | null) => (
  <TwoLineCell secondLine={formatBasisPoints(points)}>{formatCents(cents)}</TwoLineCell>
)

function term({ diasHabilesReales: days, slaContractualDias: agreed, demorado, diasDemora }: FeeSlaItem) {
  if (typeof days !== 'number') return <span className="text-muted">{MISSING}</span>
  return (
    <span className="figures">
      T+{days} {typeof agreed === 'number' && <span className="text-muted">/ T+{agreed}</span>}{' '}
      {demorado && <Pill tone="warn">+{diasDemora}d</Pill>}
    </span>
  )
}

export function auditColumns(t: Texts): Record<'columns' | 'narrowColumns', Columns<FeeSlaItem>> {
  const media = paymentMediaLabels(t)
  const heads = {
    platform: t.pair('Plataforma', 'Platform'),
    gross: t.pair('Bruto', 'Gross'),
    charged: t.pair('Comisión real', 'Actual fee'),
    due: t.pair('Pactada', 'Expected'),
    variance: t.pair('Desvío', 'Variance'),
  }

  const platform = ({ plataformaNombre, medioPago }: FeeSlaItem) => (
    <TwoLineCell secondLine={media[medioPago] ?? medioPago}>{plataformaNombre}</TwoLineCell>
  )

  function variance({ desvioComisionCentavos: cents, sobrecargo }: FeeSlaItem) {
    if (typeof cents !== 'number') return MISSING
    return (
      <TwoLineCell secondLine={sobrecargo && <Pill tone="bad">{t.pair('Sobrecargo', 'Overcharge')}</Pill>}>
        <span
          className={sobrecargo ? 'font-bold text-bad' : 'text-ok'}
        >{`${cents > 0 ? '+' : ''}${formatCents(cents)}`}</span>
      </TwoLineCell>
    )
  }

  const facts = (item: FeeSlaItem) => (
    <>
      {platform(item)}
      <div className="text-caption text-muted">{dates(item)}</div>
      {term(item)}
    </>
  )

  const amounts = (item: FeeSlaItem) => (
    <>
      {variance(item)}
      <div className="text-caption text-muted">
        <p>{`${heads.gross} ${formatCents(item.brutoCentavos)}`}</p>
        <p>{`${heads.charged} ${formatCents(item.comisionRealCentavos)}`}</p>
        <p>{`${heads.due} ${formatCents(item.comisionEsperadaCentavos)}`}</p>
      </div>
    </>
  )

  return {
    columns: [
      { key: 'platform', header: heads.platform, render: platform },
      { key: 'dates', header: t.pair('Presentación → Pago', 'Sale → Payout'), tabular: true, render: dates },
      { key: 'gross', header: heads.gross, align: 'right', render: (item) => formatCents(item.brutoCentavos) },
      {
        key: 'charged',
        header: heads.charged,
        align: 'right',
        render: (item) => fee(item.comisionRealCentavos, item.tasaRealBp),
      },
      {
        key: 'due',
        header: heads.due,
        align: 'right',
        render: (item) => fee(item.comisionEsperadaCentavos, item.tasaContractualBp),
      },
      { key: 'variance', header: heads.variance, align: 'right', render: variance },
      { key: 'term', header: 'SLA (T+N)', render: term },
    ],
    narrowColumns: [
      { key: 'platform', header: heads.platform, render: facts },
      { key: 'variance', header: heads.variance, align: 'right', render: amounts },
    ],
  }
}
