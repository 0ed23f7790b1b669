import type { UseQueryResult } from '@tanstack/react-query'
import type { AgingBucket, AgingReport, CurrencyAging } from '#core/api/invoicing/collectionRecords.ts'
import { TableSkeleton } from '#kit/loading/TableSkeleton.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { MISSING } from '#locale/formatNumbers.ts'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { formatAmount, formatCount } from '../invoice/amounts.ts'
import { FetchError } from '../parts/FetchError.tsx'
import { LabeledAmount } from '../parts/LabeledAmount.tsx'
import { Debtors } from './Debtors.tsx'

const AGING_BUCKETS: Array<[AgingBucket, label: string]> = [
  ['vigente', 'Vigente'],
  ['1_30', '1 a 30 días'],
  ['31_60', '31 a 60 días'],
  ['61_90', '61 a 90 días'],
  ['mas_90', 'Más de 90 días'],
]

function AgingCard({ aging, day }: { aging: CurrencyAging; day: string }) {
  const { currency, vouchersCount, totalPendingCents, buckets, topDebtors } = aging
  const invoices = `${formatCount(vouchersCount)} ${vouchersCount === 1 ? 'factura' : 'facturas'} con saldo`
  return (
    <TitledCard
      title={`Antigüedad de deuda · ${currency}`}
      description={`Al ${formatDate(day)} · ${invoices} (${formatAmount(totalPendingCents, currency)})`}
    >
      {/* At medium width, show three amounts above two. Otherwise the fifth one would fill a whole row. */}
      <dl className="flex flex-wrap gap-2 px-4.5 pt-1 pb-4 *:grow *:basis-36 @xl:@max-3xl:*:basis-44">
        {AGING_BUCKETS.map(([key, label]) => {
          const bucket = buckets[key]
          return (
            <LabeledAmount
              key={key}
              label={label}
              amount={bucket ? formatAmount(bucket.cents, currency) : MISSING}
              note={bucket && `${formatCount(bucket.count)} comp.`}
            />
          )
        })}
      </dl>
      {topDebtors.length > 0 && <Debtors debtors={topDebtors} currency={currency} />}
    </TitledCard>
  )
}

export function DebtAging({ aging }: { aging: UseQueryResult<AgingReport> }) {
  const { data } = aging
  return (
    <>
      {aging.isPending && <TableSkeleton label="Cargando la antigüedad de deuda…" cols={4} className="rounded-card" />}
      <FetchError query={aging} lead={`No pudimos ${data ? 'actualizar' : 'cargar'} la antigüedad de deuda.`} />
      {data?.byCurrency.map((currencyAging) => (
        <AgingCard key={currencyAging.currency} aging={currencyAging} day={data.asOfDate} />
      ))}
    </>
  )
}
