/*
 * Shows the deductions per store or per card in a table with totals, and reports a clicked row as
 * a group. An amount column takes its sort value, cells and total from one function, so the three
 * cannot disagree. The rate is the exception: its total is calculated again from the sums of gross
 * and deductions. The rate and the settlement count also have a text form, which is used when they
 * are folded into another column.
 */
import type { Figure, NamedGroup } from '#core/api/analyticRecords.ts'
import type { TaxBreakdownRow } from '#core/api/taxRecords.ts'
import { formatMoney, formatNumber, formatPercent } from '#locale/formatNumbers.ts'
import { totalOf } from '#workspaces/shared/analytics/figures/arithmetic.ts'
import { type BreakdownColumn, BreakdownTable } from '#workspaces/shared/analytics/tables/BreakdownTable.tsx'
import { RateOnGross } from '#workspaces/shared/analytics/tables/cells.tsx'
import { createGroupNameColumn } from '#workspaces/shared/analytics/tables/groupNameColumn.tsx'
import { absolutePercentOf } from '../concepts/taxRates.ts'
import type { StoreOrCard } from '../taxesControls.ts'
import { useTaxesTexts } from '../taxesTexts.ts'

type Column = BreakdownColumn<TaxBreakdownRow>
type FigureOf = (row: TaxBreakdownRow) => Figure

/**
 * Treats the amounts of one row as the rows of `totalOf`, so nulls within a row are handled as in
 * the column totals.
 */
const sumOrNull = (...amounts: Figure[]) => totalOf(amounts, (amount) => amount)
const grossOf: FigureOf = (row) => row.bruto_liquidado
const deductedOf: FigureOf = (row) => row.total_descontado
/**
 * Returns the total rate. Stores with unknown sales are left out, because their taxes would increase the rate of the
 * other stores.
 */
function calculateTotalRate(rows: readonly TaxBreakdownRow[]) {
  // Both sums must use the same rows. With 20 of 1000 in one store and 30 of an unknown gross in
  // another, the rate is 2%; counting the 30 would give 5%. A gross of 0 is known and stays in.
  const known = rows.filter((row) => grossOf(row) != null)
  return absolutePercentOf(totalOf(known, deductedOf), totalOf(known, grossOf))
}
/**
 * Falls back to 0 when there is nothing to add up, so that the result can be formatted as a count.
 */
const sumSettlements = (rows: readonly TaxBreakdownRow[]) => totalOf(rows, (row) => row.liquidaciones) ?? 0

/**
 * `className` styles the cells only; the total is returned as plain text.
 */
const createTaxAmountColumn = (key: string, header: string, figureOf: FigureOf, className?: string): Column => ({
  key,
  header,
  sort: figureOf,
  render: (row) => <span className={className}>{formatMoney(figureOf(row))}</span>,
  total: (rows) => formatMoney(totalOf(rows, figureOf)),
})

type Props = {
  /**
   * Selects the name column, the header and the text of an empty table, so both
   * `taxes.no_sucursal` and `taxes.no_tarjeta` must exist.
   */
  kind: StoreOrCard
  rows: TaxBreakdownRow[]
  search: string
  onSelect: (group: NamedGroup) => void
}

export function TaxBreakdownTable({ kind, rows, search, onSelect }: Props) {
  const t = useTaxesTexts()
  const header = t(kind === 'sucursal' ? 'taxes.head_sucursal' : 'an.head_tarjeta')
  // A missing rate gives an empty text; otherwise the words for "on gross" would stand there
  // without a number.
  const formatRateOnGross = (rate: Figure) => (rate == null ? '' : `${formatPercent(rate)} ${t('an.on_gross')}`)
  const formatSettlementCount = (count: number) => t('taxes.short_settlements', { n: formatNumber(count) })
  // `fold.into` holds the `key` of another column in this list, and the initial sort refers to
  // `total`. Renaming `bruto` or `total` means changing those places too.
  const columns: Column[] = [
    {
      ...createGroupNameColumn(kind, t),
      header,
      render: ({ nombre }) => <span className="min-w-0 break-words">{nombre}</span>,
    },
    createTaxAmountColumn('bruto', t('settlement.gross'), grossOf, 'text-muted'),
    createTaxAmountColumn('ret', t('taxes.head_withheld'), (row) => sumOrNull(row.retenciones, row.percepciones)),
    createTaxAmountColumn('iva', t('deduction.iva'), (row) => row.iva, 'text-muted'),
    createTaxAmountColumn('com', t('settlement.fees'), (row) => row.comisiones, 'text-muted'),
    {
      key: 'alicuota',
      header: t('taxes.rate'),
      sort: (row) => row.alicuota_efectiva,
      render: (row) => <RateOnGross rate={row.alicuota_efectiva} />,
      // Rates cannot be added or averaged across rows: 2% of 1000 and 10% of 100 are 30 of 1100,
      // about 2.7%, not 6%.
      total: (shown) => <RateOnGross rate={calculateTotalRate(shown)} />,
      fold: {
        into: 'total',
        text: (row) => formatRateOnGross(row.alicuota_efectiva),
        total: (shown) => formatRateOnGross(calculateTotalRate(shown)),
      },
    },
    {
      key: 'liquidaciones',
      header: t('taxes.head_count'),
      sort: (row) => row.liquidaciones,
      render: (row) => formatNumber(row.liquidaciones),
      total: (shown) => formatNumber(sumSettlements(shown)),
      fold: {
        into: 'bruto',
        text: (row) => formatSettlementCount(row.liquidaciones),
        total: (shown) => formatSettlementCount(sumSettlements(shown)),
      },
    },
    { ...createTaxAmountColumn('total', t('taxes.total'), deductedOf, 'font-semibold'), main: true },
  ]
  // Passes on only the key and the name of the picked row, without its figures.
  return (
    <BreakdownTable
      label={header}
      columns={columns}
      rows={rows}
      fitsFrom={940}
      search={search}
      sort={{ key: 'total', dir: 'desc' }}
      onPick={({ clave, nombre }) => onSelect({ clave, nombre })}
      pickHint={t('taxes.pick')}
      empty={t(`taxes.no_${kind}`)}
    />
  )
}
