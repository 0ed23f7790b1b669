/*
 * Defines the columns of the tax list, from the cells to the footers and the list widths at which
 * they appear. The totals are calculated once from the given rows and then read by the footers, so
 * the rows must be the ones on display. The name column exists in two versions, which take turns
 * depending on whether the platform has a column of its own.
 */
import { joinWithDots } from '#base/text.ts'
import type { Figure } from '#core/api/analyticRecords.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { TwoLines } from '#kit/table/TwoLines.tsx'
import { formatMoney, formatNumber, formatPercent } from '#locale/formatNumbers.ts'
import { percentOf } from '#workspaces/shared/analytics/figures/arithmetic.ts'
import { Platform } from '#workspaces/shared/analytics/tables/cells.tsx'
import type { ListColumn } from '#workspaces/shared/analytics/tables/ExpandableRowList.tsx'
import { deductionCategoryLabel } from '#workspaces/shared/settlements/settlementLabels.ts'
import type { TaxesTexts } from '../taxesTexts.ts'
import { RateCell } from './RateCell.tsx'
import { calculateTaxTotals, type TaxGroupRow } from './taxGroups.ts'
import { formatSingleRate, taxRateText } from './taxRates.ts'

/**
 * The list widths (in pixels) from which these columns are shown. In a narrower list, the open row still shows their
 * values.
 */
const MIN_WIDTHS = { rate: 480, base: 640, count: 800, platform: 940 }

type TableData = { head: string; rows: TaxGroupRow[]; gross: Figure; showsBankBadge: boolean }

export function createTaxGroupColumns(
  { head, rows, gross, showsBankBadge }: TableData,
  t: TaxesTexts,
): Array<ListColumn<TaxGroupRow>> {
  // One unknown base makes the total base unknown, and the total rate then rests on the gross: two
  // rows of 20 on a gross of 4000 give 1 %. If a row includes bank charges, that fallback is
  // dropped as well and the total has no rate.
  const total = calculateTaxTotals(rows, gross)

  // Both versions keep the key `nombre`, so sorting by name works in either layout. They differ
  // just in the second line.
  const nameColumn = (secondLine: (row: TaxGroupRow) => string | null): ListColumn<TaxGroupRow> => ({
    key: 'nombre',
    header: head,
    firstSort: 'asc',
    footer: t('an.total_shown', { n: formatNumber(rows.length) }),
    render(row) {
      const category = deductionCategoryLabel(row.categoria, t)
      return (
        <div className="wrap-anywhere">
          <div className="flex flex-wrap items-center gap-x-2">
            {row.titulo}
            {category && <Pill>{category}</Pill>}
            {showsBankBadge && row.origen === 'bancos' && <Pill tone="accent">{t('taxes.bank')}</Pill>}
          </div>
          <div className="text-caption text-muted">{secondLine(row)}</div>
        </div>
      )
    },
  })
  // `as const` keeps the literal types `'right'` and `'desc'`, which would otherwise widen to
  // `string` when spread into a column.
  const FIGURE_COLUMN = { align: 'right', firstSort: 'desc' } as const

  // The two name columns use the same limit from opposite sides. In a list 900 pixels wide the
  // platform column is hidden, and the platform's name joins the second line.
  return [
    { ...nameColumn((row) => row.subtitulo), shownFrom: MIN_WIDTHS.platform },
    { ...nameColumn((row) => joinWithDots(row.subtitulo, row.plataforma_texto)), shownBelow: MIN_WIDTHS.platform },
    {
      key: 'plataforma',
      header: t('an.platform'),
      shownFrom: MIN_WIDTHS.platform,
      // The code is undefined for a row that combines several platforms. Its text, such as a count
      // of platforms, is then shown without a badge.
      render: ({ plataforma_query: code, plataforma_texto: name }) => (
        <div className="max-w-44 whitespace-nowrap">{code ? <Platform code={code} name={name} size={20} /> : name}</div>
      ),
    },
    {
      ...FIGURE_COLUMN,
      key: 'base',
      header: t('taxes.base'),
      shownFrom: MIN_WIDTHS.base,
      render: (row) => formatMoney(row.base),
      footer: formatMoney(total.base),
    },
    {
      ...FIGURE_COLUMN,
      key: 'alicuota',
      header: t('taxes.rate'),
      shownFrom: MIN_WIDTHS.rate,
      // A row can show a reported rate or range, whereas the footer always holds a single
      // calculated rate, hence the two formatters.
      render: (row) => <RateCell {...taxRateText(row, t)} />,
      footer: <RateCell {...formatSingleRate(total.alicuota_efectiva, total.alicuota_fuente, t)} />,
    },
    {
      ...FIGURE_COLUMN,
      key: 'liquidaciones',
      header: t('taxes.head_count'),
      shownFrom: MIN_WIDTHS.count,
      // This column has no total: a settlement has several concepts and would be counted several times.
      render: (row) => formatNumber(row.liquidaciones),
    },
    {
      ...FIGURE_COLUMN,
      key: 'importe',
      header: t('taxes.deducted'),
      render({ origen, importe }) {
        // The share is based on the whole gross, unlike a row's rate, which may use the gross of
        // its platform. With 1000 of 4000 settled by one platform, a deduction of 20 has a share
        // of 0.5 % but a rate of 2 % if its base is unknown. Rows with bank charges get no share,
        // as these are not taken from the gross.
        const share = origen === 'liquidaciones' ? percentOf(importe, gross) : null
        return (
          <TwoLines secondLine={share != null && t('taxes.gross_share', { share: formatPercent(share) })}>
            <span className="font-semibold">{formatMoney(importe)}</span>
          </TwoLines>
        )
      },
      footer: formatMoney(total.importe),
    },
  ]
}
