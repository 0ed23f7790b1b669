/*
 * Shows the income statement as a table with a row for each line of `cascada`. The `grupo` of a
 * line decides both the style of its row and the color rule for its current amount. All amounts
 * are formatted in the currency that comes with the same data, so they cannot be labeled with a
 * currency that was requested but has not loaded yet.
 */
import type { ProfitabilityLine, ProfitabilityWorkspaceData } from '#core/api/profitabilityRecords.ts'
import type { Columns } from '#kit/table/columns.ts'
import { DataTable } from '#kit/table/DataTable.tsx'
import { formatMoney } from '#locale/formatNumbers.ts'
import { resultTexts } from '#locale/texts/result.ts'
import { useTexts } from '#locale/translate.ts'
import {
  formatPercentWithoutSpace,
  formatSignedPercent,
  gainOrLossStyle,
} from '#workspaces/shared/analytics/figures/changes.ts'
import { TABLE_EDGES } from '#workspaces/shared/analytics/tables/cells.tsx'

/**
 * The styles of an accountant's statement: subtotals have a tinted background, and the result has a double line above.
 */
const GROUP_CLASSES = new Map([
  [
    'subtotal',
    'bg-(--row-color) font-semibold [--row-color:color-mix(in_srgb,var(--color-soft)_60%,var(--color-surface))]',
  ],
  [
    'resultado',
    'bg-(--row-color) font-bold @lg:text-card [--row-color:var(--color-soft)] *:border-t-3 *:border-t-muted *:py-3.5 *:[border-top-style:double]',
  ],
])

/**
 * Returns the color of an amount. Only a negative result is red. Other negative amounts are costs, which are normal.
 */
function amountClassName({ grupo, actual }: ProfitabilityLine) {
  if (grupo === 'resultado') return gainOrLossStyle(actual).className
  // A cost of -874.5 is muted, while zero and positive amounts keep the color of their row.
  return actual < 0 ? 'text-muted' : undefined
}

export function IncomeStatement({ data: { cascada, moneda } }: { data: ProfitabilityWorkspaceData }) {
  const t = useTexts(resultTexts)
  // The numeric columns are separate from the label column, so that a single `map` below can align
  // all of them to the right.
  const figures: Columns<ProfitabilityLine> = [
    {
      key: 'actual',
      header: t('profit.current'),
      render: (line) => <span className={amountClassName(line)}>{formatMoney(line.actual, moneda)}</span>,
    },
    {
      key: 'anterior',
      header: t('profit.previous'),
      // Muted whatever its sign, so that of the two amounts only the current one can be red.
      render: ({ anterior }) => <span className="text-muted">{formatMoney(anterior, moneda)}</span>,
    },
    { key: 'variacion', header: t('profit.change'), render: (line) => formatSignedPercent(line.variacion_pct, 1) },
    { key: 'parte', header: t('profit.share'), render: (line) => formatPercentWithoutSpace(line.pct_ingresos, 1) },
  ]
  // A line whose `grupo` is not in `GROUP_CLASSES` gets no extra class. The `id` identifies a row,
  // so it must be unique within `cascada`.
  return (
    <DataTable
      label={t('profit.tab_cascada')}
      stickyFirst
      columns={[
        {
          key: 'concepto',
          header: t('profit.concept'),
          render: ({ label }) => <div className="min-w-36">{label}</div>,
        },
        ...figures.map((column) => ({ ...column, align: 'right' as const })),
      ]}
      rows={cascada}
      rowKey={({ id }) => id}
      rowClassName={({ grupo }) => GROUP_CLASSES.get(grupo)}
      className={TABLE_EDGES}
    />
  )
}
