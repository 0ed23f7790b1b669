import { memo } from 'react'
import { joinWithDots } from '#base/text.ts'
import { useElementWidth } from '#base/useElementSize.ts'
import type { AccountMovement } from '#core/api/currentAccountRecords.ts'
import { Pill } from '#core/ui/Pill.tsx'
import type { DataTableColumn } from '#kit/table/columns.ts'
import { DataTable } from '#kit/table/DataTable.tsx'
import { TwoLines } from '#kit/table/TwoLines.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { formatMoney } from '#locale/formatNumbers.ts'
import { useAccountTexts } from '../accountTexts.ts'
import { AmountOrDash, Balance } from '../amounts.tsx'

/** Below this width, the detail is shown under the document, so that document number and balance stay visible. */
const MIN_WIDTH_WITH_DETAIL = 900
/** Below this width, the date is also shown under the document, and the debit or credit under the balance. */
const MIN_WIDTH_WITH_AMOUNTS = 600

type Props = { movements: AccountMovement[]; currency: string }

/** Memoized, so that years of movements do not re-render with every key typed in the payment form. */
export const MovementsTable = memo(function MovementsTable({ movements, currency }: Props) {
  const t = useAccountTexts()
  const [box, width] = useElementWidth()
  const isNarrow = width > 0 && width < MIN_WIDTH_WITH_DETAIL
  const isNarrowest = isNarrow && width < MIN_WIDTH_WITH_AMOUNTS
  const formatDebitOrCredit = ({ debe, haber }: AccountMovement) =>
    haber > 0
      ? `${t('cc.credit')} ${formatMoney(haber, currency)}`
      : debe > 0 && `${t('cc.debit')} ${formatMoney(debe, currency)}`
  const columns: Array<DataTableColumn<AccountMovement>> = [
    {
      key: 'fecha',
      header: t('an.date'),
      tabular: true,
      render: ({ fecha }) => <span className="text-muted">{formatDate(fecha)}</span>,
    },
    {
      key: 'comprobante',
      header: t('cc.document'),
      truncate: isNarrow ? 420 : undefined,
      render: ({ fecha, comprobante, dias_atraso, detalle }) => (
        <TwoLines secondLine={isNarrow && joinWithDots(isNarrowest && formatDate(fecha), detalle)}>
          <span className="flex items-center gap-2">
            <span className={isNarrow ? 'whitespace-normal' : undefined}>{comprobante}</span>
            {(dias_atraso ?? 0) > 0 && (
              <Pill tone="bad" className="h-5 px-1.75">
                {dias_atraso}d
              </Pill>
            )}
          </span>
        </TwoLines>
      ),
    },
    {
      key: 'detalle',
      header: t('an.detail'),
      truncate: 320,
      render: ({ detalle }) => (
        <span title={detalle} className="text-muted">
          {detalle}
        </span>
      ),
    },
    {
      key: 'debe',
      header: t('cc.debit'),
      align: 'right',
      render: ({ debe }) => <AmountOrDash amount={debe} currency={currency} />,
    },
    {
      key: 'haber',
      header: t('cc.credit'),
      align: 'right',
      render: ({ haber }) => <AmountOrDash amount={haber} currency={currency} className="text-ok" />,
    },
    {
      key: 'saldo',
      header: t('cc.balance'),
      align: 'right',
      render: (row) => (
        <TwoLines secondLine={isNarrowest && formatDebitOrCredit(row)}>
          <Balance amount={row.saldo_acumulado} currency={currency} />
        </TwoLines>
      ),
    },
  ]
  const hiddenColumns = isNarrowest ? ['fecha', 'detalle', 'debe', 'haber'] : isNarrow ? ['detalle'] : []
  return (
    <div ref={box}>
      <DataTable
        label={t('cc.movements')}
        columns={columns.filter(({ key }) => !hiddenColumns.includes(key))}
        rows={movements}
        rowKey={({ id }) => id}
        density="compacta"
        sticky
        className="max-h-80 rounded-control border bg-surface [--row-color:var(--color-surface)] print:max-h-none"
      />
    </div>
  )
})
