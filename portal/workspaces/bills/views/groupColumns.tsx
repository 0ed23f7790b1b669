import type { BillGroupTotals } from '#core/api/billRecords.ts'
import { classNames } from '#core/ui/classNames.ts'
import { formatMoney, formatNumber } from '#locale/formatNumbers.ts'
import type { BreakdownColumn } from '#workspaces/shared/analytics/tables/BreakdownTable.tsx'
import { Platform } from '#workspaces/shared/analytics/tables/cells.tsx'
import type { BillsTexts } from '../billsTexts.ts'

type Column = BreakdownColumn<BillGroupTotals>
type Amount = 'facturado' | 'pendiente' | 'vencidas' | 'pagadas'

const createAmountColumn = (key: Amount, header: string, classNameOf?: (group: BillGroupTotals) => string): Column => ({
  key,
  header,
  main: key === 'pendiente',
  render: (group) => (
    <span className={classNames('figures', classNameOf?.(group))}>{formatMoney(group[key], group.moneda)}</span>
  ),
})

/**
 * Returns the style of the overdue amount: red if bills are overdue. Branches have no count of overdue bills, so their
 * amount is checked instead.
 */
const overdueAmountClass = ({ vencidas_n, vencidas }: BillGroupTotals) =>
  (vencidas_n ?? vencidas) ? 'font-semibold text-bad' : 'text-muted'

const createSharedAmountColumns = (t: BillsTexts) => [
  createAmountColumn('facturado', t('bills.billed')),
  createAmountColumn('pendiente', t('bills.pending'), () => 'font-semibold'),
  createAmountColumn('vencidas', t('bills.late'), overdueAmountClass),
]

const createCountColumn = (t: BillsTexts): Column => ({
  key: 'facturas',
  header: t('bills.count'),
  render: ({ facturas }) => formatNumber(facturas),
})

export const createProviderColumns = (providerLabel: string, t: BillsTexts): Column[] => [
  {
    key: 'nombre',
    header: providerLabel,
    render: ({ clave, nombre }) => <Platform code={clave} name={nombre} size={18} />,
  },
  ...createSharedAmountColumns(t),
  createAmountColumn('pagadas', t('bills.paid'), ({ pagadas }) => (pagadas ? 'text-ok' : 'text-muted')),
  createCountColumn(t),
]

export const createBranchColumns = (t: BillsTexts): Column[] => [
  {
    key: 'nombre',
    header: t('bills.branch'),
    render: ({ nombre }) => <span className="truncate">{nombre}</span>,
  },
  ...createSharedAmountColumns(t),
  createCountColumn(t),
]
