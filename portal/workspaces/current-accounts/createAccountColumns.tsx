import { joinWithDots } from '#base/text.ts'
import { asText } from '#base/values.ts'
import type { AccountSide, CurrentAccountRow } from '#core/api/currentAccountRecords.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { TwoLines } from '#kit/table/TwoLines.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { formatMoney } from '#locale/formatNumbers.ts'
import type { ListColumn } from '#workspaces/shared/analytics/tables/ExpandableRowList.tsx'
import type { AccountTexts } from './accountTexts.ts'
import { AGING_BUCKETS } from './agingBuckets.ts'
import { AmountOrDash, Balance } from './amounts.tsx'

/** The list widths (in pixels) from which these columns are shown. A narrower list merges or hides them. */
const MIN_WIDTHS = { age: 620, date: 760, all: 960 }

const AMOUNT = { align: 'right', firstSort: 'desc' } as const

export function createAccountColumns(side: AccountSide, t: AccountTexts): Array<ListColumn<CurrentAccountRow>> {
  function renderAge({ tramo }: CurrentAccountRow) {
    const bucket = AGING_BUCKETS.find(({ key }) => key === tramo)
    return bucket ? (
      <Pill className={bucket.chip}>{t(`cc.${bucket.key}`)}</Pill>
    ) : (
      <Pill tone="ok">{t('cc.settled')}</Pill>
    )
  }
  const renderBalance = (row: CurrentAccountRow) => <Balance amount={row.saldo} currency={row.moneda} />
  const formatTaxIdAndDocumentCount = ({ cuit, pendientes, comprobantes }: CurrentAccountRow) =>
    joinWithDots(asText(cuit) && `CUIT ${cuit}`, t('cc.open_of', { open: pendientes, all: comprobantes }))

  return [
    {
      key: 'nombre',
      header: t(`cc.party_${side}`),
      firstSort: 'desc',
      truncate: 420,
      render: (row) => (
        <TwoLines secondLine={formatTaxIdAndDocumentCount(row)}>
          <span title={row.nombre} className="font-semibold">
            {row.nombre}
          </span>
        </TwoLines>
      ),
    },
    {
      ...AMOUNT,
      key: 'facturado',
      header: t(`cc.billed_${side}`),
      shownFrom: MIN_WIDTHS.all,
      render: (row) => <span className="text-muted">{formatMoney(row.facturado, row.moneda)}</span>,
    },
    {
      ...AMOUNT,
      key: 'pagado',
      header: t(`cc.paid_${side}`),
      shownFrom: MIN_WIDTHS.all,
      render: (row) => <span className="text-ok">{formatMoney(row.cobrado, row.moneda)}</span>,
    },
    { ...AMOUNT, key: 'saldo', header: t('cc.balance'), shownFrom: MIN_WIDTHS.age, render: renderBalance },
    {
      ...AMOUNT,
      key: 'saldo',
      header: t('cc.balance'),
      shownBelow: MIN_WIDTHS.age,
      render: (row) => <TwoLines secondLine={renderAge(row)}>{renderBalance(row)}</TwoLines>,
    },
    {
      ...AMOUNT,
      key: 'vencido',
      header: t('cc.overdue'),
      shownFrom: MIN_WIDTHS.age,
      render: (row) => <AmountOrDash amount={row.vencido} currency={row.moneda} className="text-bad" />,
    },
    { key: 'tramo', header: t('cc.status'), shownFrom: MIN_WIDTHS.age, render: renderAge },
    {
      ...AMOUNT,
      key: 'ultimo',
      header: t('cc.last'),
      shownFrom: MIN_WIDTHS.date,
      render: (row) => <span className="text-muted">{formatDate(row.ultimo_movimiento)}</span>,
    },
  ]
}
