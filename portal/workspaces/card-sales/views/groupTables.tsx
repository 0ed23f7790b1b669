/*
 * Holds two tables of grouped card sales: one for a chosen kind of group, with search, sorting and
 * totals, and a simpler one for installment plans. Both pass column definitions to the same table
 * component and share the helpers for amounts and pills. Totals are computed from the rows that
 * the table passes in, not from the full list, so they can follow a search. The financing rate
 * appears in either table only if the user may see it and some shown row has a financing cost.
 */
import type { NamedGroup } from '#core/api/analyticRecords.ts'
import type { InstallmentPlanRow, SalesBreakdownRow, SalesGroup } from '#core/api/cardSaleRecords.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { ProgressBar } from '#kit/page/ProgressBar.tsx'
import { formatMoney, formatNumber, formatPercent, MISSING } from '#locale/formatNumbers.ts'
import { averageOf, percentOf, totalOf } from '#workspaces/shared/analytics/figures/arithmetic.ts'
import { type BreakdownColumn, BreakdownTable } from '#workspaces/shared/analytics/tables/BreakdownTable.tsx'
import {
  createGroupNameColumn,
  GROUP_HEADS,
  type GroupKind,
} from '#workspaces/shared/analytics/tables/groupNameColumn.tsx'
import { isPaidInInstallments, useSalesTexts } from '../salesTexts.ts'

/** The table width (in pixels) from which all columns are shown without merging. */
export const MIN_WIDTH_FOR_ALL_COLUMNS = 800

/**
 * puedeVerImpuestos decides whether the rate column may appear at all. onSelect is optional and is
 * handed to the table as onPick.
 */
type Props<Row> = { rows: Row[]; puedeVerImpuestos: boolean; onSelect?: (group: NamedGroup) => void }

/**
 * The result can be missing, and it is passed on like that to the formatters. The count of
 * operations below falls back to 0 instead.
 */
const sumSoldAmounts = (rows: readonly SalesGroup[]) => totalOf(rows, (row) => row.bruto_vendido)
const sumSaleOperations = (rows: readonly SalesGroup[]) => totalOf(rows, (row) => row.operaciones) ?? 0
/**
 * A cost of 0 counts as known, so it is enough to show the rate column. Only null and undefined
 * don't count.
 */
const hasGroupWithCosts = (rows: readonly SalesGroup[]) => rows.some((row) => row.costo_financiero != null)

const renderAmountSold = (row: SalesGroup) => <span className="font-semibold">{formatMoney(row.bruto_vendido)}</span>
/**
 * Takes text that is already formatted, so it depends on the formatter returning exactly MISSING
 * for an unknown value. Any other text gets a pill.
 */
const renderPillUnlessMissing = (text: string) => (text === MISSING ? text : <Pill className="text-ink">{text}</Pill>)

/**
 * kind chooses both the name column and the label of the table. The other columns are the same for
 * every kind.
 */
export function SalesBreakdownTable(props: Props<SalesBreakdownRow> & { kind: GroupKind; search: string }) {
  const { kind, rows, search, puedeVerImpuestos, onSelect } = props
  const t = useSalesTexts()
  const columns: Array<BreakdownColumn<SalesBreakdownRow>> = [
    createGroupNameColumn(kind, t),
    {
      key: 'ops',
      header: t('sales.head_ops'),
      sort: (row) => row.operaciones,
      render: (row) => formatNumber(row.operaciones),
      total: (shown) => formatNumber(sumSaleOperations(shown)),
    },
    {
      key: 'ticket',
      header: t('sales.head_ticket'),
      sort: (row) => row.ticket_promedio,
      render: (row) => formatMoney(row.ticket_promedio),
      // Uses the summed sales and operations instead of averaging the row averages, which would
      // give small groups too much weight. For one sale of 1000 and nine sales worth 900 together,
      // the average is 1900 / 10 = 190, not (1000 + 100) / 2 = 550.
      total: (shown) => formatMoney(averageOf(sumSoldAmounts(shown), sumSaleOperations(shown))),
    },
    {
      key: 'cuotas',
      header: t('sales.head_financed'),
      sort: (row) => row.pct_en_cuotas,
      render: (row) => renderPillUnlessMissing(formatPercent(row.pct_en_cuotas, 1)),
      // The share is also computed from sums: with 200 of 1000 and 300 of 500 in installments, the
      // total is 500 / 1500, or 33.3%, while the mean of the two rows would be 40%.
      total(shown) {
        const financed = totalOf(shown, (row) => row.en_cuotas_bruto)
        return formatPercent(percentOf(financed, sumSoldAmounts(shown)), 1)
      },
    },
    {
      key: 'alicuota',
      header: t('sales.head_rate'),
      when: (shown) => puedeVerImpuestos && hasGroupWithCosts(shown),
      render: (row) => formatPercent(row.alicuota_financiacion),
      // Rates of different groups can't be added up, so the total row shows the missing mark.
      total: () => MISSING,
    },
    {
      key: 'participacion',
      header: t('sales.head_share'),
      sort: (row) => row.pct_participacion,
      render: (row) => formatPercent(row.pct_participacion, 1),
      total: () => MISSING,
    },
    {
      key: 'bruto',
      header: t('sales.head_sold'),
      sort: (row) => row.bruto_vendido,
      main: true,
      render: renderAmountSold,
      total: (shown) => formatMoney(sumSoldAmounts(shown)),
    },
  ]
  // The starting sort refers to a column by its key, so 'bruto' must change here too if that
  // column gets another key.
  return (
    <BreakdownTable
      label={t(GROUP_HEADS[kind])}
      columns={columns}
      rows={rows}
      search={search}
      sort={{ key: 'bruto', dir: 'desc' }}
      fitsFrom={MIN_WIDTH_FOR_ALL_COLUMNS}
      onPick={onSelect}
    />
  )
}

/**
 * These columns define neither sort nor total, and no search is passed on. If there are no plans,
 * the table gets its own text for that case.
 */
export function InstallmentPlansTable({ rows, puedeVerImpuestos, onSelect }: Props<InstallmentPlanRow>) {
  const t = useSalesTexts()
  const columns: Array<BreakdownColumn<InstallmentPlanRow>> = [
    {
      key: 'plan',
      header: t('sales.head_plan'),
      render: (row) => <Pill tone={isPaidInInstallments(row.cuotas_num) ? 'accent' : 'neutral'}>{row.nombre}</Pill>,
    },
    { key: 'ops', header: t('sales.head_operations'), render: (row) => formatNumber(row.operaciones) },
    { key: 'ticket', header: t('sales.head_ticket'), render: (row) => formatMoney(row.ticket_promedio) },
    {
      key: 'alicuota',
      header: t('sales.head_rate'),
      when: (shown) => puedeVerImpuestos && hasGroupWithCosts(shown),
      render: (row) => renderPillUnlessMissing(formatPercent(row.alicuota_financiacion)),
    },
    {
      key: 'participacion',
      header: t('sales.head_plan_share'),
      // The bar needs a number and gets 0 for an unknown share, but the text beside it receives
      // the original value, so an unknown share isn't written as 0%. The bar's tone follows the
      // same installment test as the pill in the plan column.
      render: ({ nombre, cuotas_num, pct_participacion: share }) => (
        <div className="flex items-center justify-end gap-2">
          <ProgressBar
            label={nombre}
            done={share ?? 0}
            tone={isPaidInInstallments(cuotas_num) ? 'accent' : 'ok'}
            className="w-28"
          />
          <span className="min-w-12">{formatPercent(share, 1)}</span>
        </div>
      ),
    },
    { key: 'bruto', header: t('sales.total'), main: true, render: renderAmountSold },
  ]
  return (
    <BreakdownTable
      label={t('sales.by_plan')}
      columns={columns}
      rows={rows}
      fitsFrom={MIN_WIDTH_FOR_ALL_COLUMNS}
      onPick={onSelect}
      empty={t('sales.no_plans')}
    />
  )
}
