// Tables of the settled sales and what remained after fees and taxes, by channel and by branch.
import type { ReactNode } from 'react'
import type { CollectedGroup, ProfitabilityWorkspaceData } from '#core/api/profitabilityRecords.ts'
import { PlatformBadge } from '#core/platforms/PlatformBadge.tsx'
import { formatMoney, formatNumber } from '#locale/formatNumbers.ts'
import { resultTexts } from '#locale/texts/result.ts'
import { useTexts } from '#locale/translate.ts'
import { formatPercentWithoutSpace } from '#workspaces/shared/analytics/figures/changes.ts'
import { type BreakdownColumn, BreakdownTable } from '#workspaces/shared/analytics/tables/BreakdownTable.tsx'

type Props = { data: ProfitabilityWorkspaceData }

/**
 * Both tables share this threshold, although the channel table has seven columns and the branch
 * table six. A column added to either one has to fit this width too.
 */
const MIN_WIDTH_FOR_ALL_COLUMNS = 820

/**
 * Each key is both a field of the row and the end of a text key, such as profit.neto, so the two
 * names have to stay equal. The order here is the order of the columns, and "as const" keeps the
 * keys literal so that row[key] is type-checked.
 */
const AMOUNT_FIELDS = [
  ['bruto', undefined],
  ['comisiones', 'text-warn'],
  ['impuestos', 'text-muted'],
  ['neto', 'font-semibold text-ok'],
] as const

/**
 * Builds the four money columns that both tables place after the name. It calls a hook itself, so
 * it has to run unconditionally at the top of a component.
 */
function useAmountColumns(currency: string): Array<BreakdownColumn<CollectedGroup>> {
  const t = useTexts(resultTexts)
  return AMOUNT_FIELDS.map(([key, tone]) => ({
    key,
    header: t(`profit.${key}`),
    main: key === 'neto',
    render: (row) => <span className={tone}>{formatMoney(row[key], currency)}</span>,
  }))
}

/**
 * The min-w-0 lets the flex row become narrower than its content. Without it, a long name would
 * not be truncated and would push the number of operations out of the cell.
 */
const GroupName = ({ row, logo }: { row: CollectedGroup; logo?: ReactNode }) => (
  <span className="flex min-w-0 items-center gap-2">
    {logo}
    <span className="truncate">{row.nombre}</span>
    <span className="figures text-caption text-muted">({formatNumber(row.operaciones)})</span>
  </span>
)

/**
 * The two rates at the end come from the row as the server sent them; they are not recalculated
 * from the amounts beside them.
 */
export function ChannelTable({ data }: Props) {
  const t = useTexts(resultTexts)
  const amounts = useAmountColumns(data.moneda)
  return (
    <BreakdownTable
      label={t('profit.tab_canal')}
      rows={data.por_canal}
      fitsFrom={MIN_WIDTH_FOR_ALL_COLUMNS}
      empty={t('profit.no_channels')}
      columns={[
        {
          key: 'nombre',
          header: t('profit.channel'),
          // The badge is chosen by clave, while the visible name comes from nombre.
          render: (row) => <GroupName row={row} logo={<PlatformBadge platform={row.clave} />} />,
        },
        ...amounts,
        {
          key: 'tasa',
          header: t('profit.fee_rate'),
          render: (row) => formatPercentWithoutSpace(row.tasa_comision_pct, 1),
        },
        {
          key: 'total',
          header: t('profit.total_rate'),
          render: (row) => formatPercentWithoutSpace(row.tasa_total_pct, 1),
        },
      ]}
    />
  )
}

/**
 * Unlike the channels, branches have no logo, and a single margin takes the place of the two
 * rates.
 */
export function BranchTable({ data }: Props) {
  const t = useTexts(resultTexts)
  const amounts = useAmountColumns(data.moneda)
  return (
    <BreakdownTable
      label={t('profit.tab_sucursal')}
      rows={data.por_sucursal}
      fitsFrom={MIN_WIDTH_FOR_ALL_COLUMNS}
      empty={t('profit.no_branches')}
      columns={[
        { key: 'nombre', header: t('profit.branch'), render: (row) => <GroupName row={row} /> },
        ...amounts,
        {
          key: 'margen',
          header: t('profit.collection_margin'),
          render: (row) => formatPercentWithoutSpace(row.margen_pct, 1),
        },
      ]}
    />
  )
}
