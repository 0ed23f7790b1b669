import type { ReceivedBillRow } from '#core/api/billRecords.ts'
import { TwoLines } from '#kit/table/TwoLines.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { formatMoney, MISSING } from '#locale/formatNumbers.ts'
import { PlatformLines } from '#workspaces/shared/analytics/tables/cells.tsx'
import type { ListColumn } from '#workspaces/shared/analytics/tables/ExpandableRowList.tsx'
import type { BillsTexts } from '../billsTexts.ts'
import { DueBadge } from '../DueBadge.tsx'

/** The list widths (in pixels) from which these columns are shown. A narrower list merges or hides them. */
const MIN_WIDTHS = { columns: 640, account: 800, issued: 900 }

const renderDueBadge = (bill: ReceivedBillRow) => <DueBadge state={bill.estado} days={bill.dias_para_vencer} />
const renderAmount = ({ total, moneda }: ReceivedBillRow) => (
  <span className="figures font-semibold">{formatMoney(total, moneda)}</span>
)

export function createBillColumns(providerLabel: string, t: BillsTexts): Array<ListColumn<ReceivedBillRow>> {
  const due = { key: 'vencimiento', header: t('bills.due_date'), firstSort: 'asc', tabular: true } as const
  const amount = { key: 'total', header: t('bills.amount'), firstSort: 'desc', align: 'right' } as const
  return [
    {
      key: 'estado',
      header: t('bills.state'),
      firstSort: 'desc',
      shownFrom: MIN_WIDTHS.columns,
      render: renderDueBadge,
    },
    { ...due, shownFrom: MIN_WIDTHS.columns, render: ({ vencimiento }) => formatDate(vencimiento) },
    {
      ...due,
      shownBelow: MIN_WIDTHS.columns,
      render: (bill) => (
        <div className="wrap-anywhere">
          {bill.plataforma_nombre}
          <div className="text-caption text-muted">{formatDate(bill.vencimiento)}</div>
        </div>
      ),
    },
    {
      key: 'proveedor',
      header: `${providerLabel} / ${t('bills.number')}`,
      firstSort: 'desc',
      tabular: true,
      truncate: 260,
      shownFrom: MIN_WIDTHS.columns,
      render: ({ platform, plataforma_nombre, numero }) => (
        <PlatformLines code={platform} name={plataforma_nombre} secondLine={numero} />
      ),
    },
    {
      key: 'cuenta',
      header: t('bills.account_branch'),
      tabular: true,
      truncate: 200,
      shownFrom: MIN_WIDTHS.account,
      render: ({ cliente, comercio }) => <TwoLines secondLine={comercio}>{cliente || MISSING}</TwoLines>,
    },
    {
      key: 'fecha',
      header: t('bills.issued'),
      firstSort: 'desc',
      tabular: true,
      shownFrom: MIN_WIDTHS.issued,
      render: ({ fecha }) => formatDate(fecha),
    },
    { ...amount, shownFrom: MIN_WIDTHS.columns, render: renderAmount },
    {
      ...amount,
      shownBelow: MIN_WIDTHS.columns,
      render: (bill) => (
        <div className="grid justify-items-end gap-0.5">
          {renderAmount(bill)}
          {renderDueBadge(bill)}
        </div>
      ),
    },
  ]
}
