/*
 * Defines how an audited settlement is laid out in the table, in a wide set of seven columns and a
 * narrow set of two. The narrow cells reuse renderers of the wide ones and stack their results, so
 * both layouts follow the same rules for missing values and flags. The flags for overcharge and
 * delay come from the item and are not worked out here.
 */
import type { FeeSlaItem } from '#core/api/periodCloseRecords.ts'
import { Pill } from '#core/ui/Pill.tsx'
import type { Columns } from '#kit/table/columns.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatCents, MISSING } from '#locale/formatNumbers.ts'
import type { Cents } from '#locale/money.ts'
import { TwoLineCell } from '../../shared/page/RecordTable.tsx'
import type { Texts } from '../useReconciliationTexts.ts'
import { formatBasisPoints, paymentMediaLabels } from './contractTerms.ts'

/**
 * A missing date is dropped before joining, so a settlement with one date shows it without an
 * arrow, and one with neither gives an empty text.
 */
const formatSaleAndPayoutDates = ({ fechaPresentacion, fechaPago }: FeeSlaItem) =>
  [fechaPresentacion, fechaPago].filter(Boolean).map(formatDate).join(' → ')

/**
 * The rate goes under the amount: 180 basis points read "1.80%", and a null rate reads as
 * `MISSING`.
 */
const renderFee = (cents: Cents | null, basisPoints: number | null) => (
  <TwoLineCell secondLine={formatBasisPoints(basisPoints)}>{formatCents(cents)}</TwoLineCell>
)

/**
 * The type check, unlike a truthiness check, keeps 0 days as "T+0". With 5 actual days, 2 agreed
 * and a flagged delay of 3, the cell reads "T+5 / T+2 +3d"; without an agreed term, the part from
 * the slash to the pill is left out.
 */
function renderPayoutDays({ diasHabilesReales: days, slaContractualDias: agreed, demorado, diasDemora }: FeeSlaItem) {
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
  // Shared by the wide headers and the narrow cells, where the amounts have no column header of
  // their own and need these names as prefixes.
  const headers = {
    platform: t.pair('Plataforma', 'Platform'),
    gross: t.pair('Bruto', 'Gross'),
    charged: t.pair('Comisión real', 'Actual fee'),
    due: t.pair('Pactada', 'Expected'),
    variance: t.pair('Desvío', 'Variance'),
  }

  const renderPlatform = ({ plataformaNombre, medioPago }: FeeSlaItem) => (
    <TwoLineCell secondLine={media[medioPago] ?? medioPago}>{plataformaNombre}</TwoLineCell>
  )

  // The color depends on `sobrecargo`, not on the sign, so a positive variance that is not flagged
  // stays green and keeps its plus sign. Zero gets no plus sign.
  function renderVariance({ desvioComisionCentavos: cents, sobrecargo }: FeeSlaItem) {
    if (typeof cents !== 'number') return MISSING
    return (
      <TwoLineCell secondLine={sobrecargo && <Pill tone="bad">{t.pair('Sobrecargo', 'Overcharge')}</Pill>}>
        <span
          className={sobrecargo ? 'font-bold text-bad' : 'text-ok'}
        >{`${cents > 0 ? '+' : ''}${formatCents(cents)}`}</span>
      </TwoLineCell>
    )
  }

  const renderPlatformAndDates = (item: FeeSlaItem) => (
    <>
      {renderPlatform(item)}
      <div className="text-caption text-muted">{formatSaleAndPayoutDates(item)}</div>
      {renderPayoutDays(item)}
    </>
  )

  // Unlike the wide cells, these lines leave out the fee rates and show just the amounts.
  const renderAmounts = (item: FeeSlaItem) => (
    <>
      {renderVariance(item)}
      <div className="text-caption text-muted">
        <p>{`${headers.gross} ${formatCents(item.brutoCentavos)}`}</p>
        <p>{`${headers.charged} ${formatCents(item.comisionRealCentavos)}`}</p>
        <p>{`${headers.due} ${formatCents(item.comisionEsperadaCentavos)}`}</p>
      </div>
    </>
  )

  // A column added to the first set does not reach the narrow layout by itself; it also needs a
  // place in `renderPlatformAndDates` or `renderAmounts`.
  return {
    columns: [
      { key: 'platform', header: headers.platform, render: renderPlatform },
      {
        key: 'dates',
        header: t.pair('Presentación → Pago', 'Sale → Payout'),
        tabular: true,
        render: formatSaleAndPayoutDates,
      },
      { key: 'gross', header: headers.gross, align: 'right', render: (item) => formatCents(item.brutoCentavos) },
      {
        key: 'charged',
        header: headers.charged,
        align: 'right',
        render: (item) => renderFee(item.comisionRealCentavos, item.tasaRealBp),
      },
      {
        key: 'due',
        header: headers.due,
        align: 'right',
        render: (item) => renderFee(item.comisionEsperadaCentavos, item.tasaContractualBp),
      },
      { key: 'variance', header: headers.variance, align: 'right', render: renderVariance },
      { key: 'term', header: 'SLA (T+N)', render: renderPayoutDays },
    ],
    narrowColumns: [
      { key: 'platform', header: headers.platform, render: renderPlatformAndDates },
      { key: 'variance', header: headers.variance, align: 'right', render: renderAmounts },
    ],
  }
}
