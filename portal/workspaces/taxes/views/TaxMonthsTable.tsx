/*
 * Lists the deductions month by month, with a bar in each row that shows how the month's total is
 * split. One list of deduction kinds produces both the amount columns and the coloured parts of
 * the bar, so a colour stands for the same kind as its column. The bars are scaled to the largest
 * month, which makes them comparable down the table.
 */
import { capitalize } from '#base/text.ts'
import type { NamedGroup } from '#core/api/analyticRecords.ts'
import type { TaxMonthRow } from '#core/api/taxRecords.ts'
import { formatMoney } from '#locale/formatNumbers.ts'
import { monthLabel } from '#locale/months.ts'
import { SplitBar } from '#workspaces/shared/analytics/figures/SplitBar.tsx'
import { type BreakdownColumn, BreakdownTable } from '#workspaces/shared/analytics/tables/BreakdownTable.tsx'
import { useTaxesTexts } from '../taxesTexts.ts'
import { monthBarLengths } from './monthBarLengths.ts'

/**
 * The order must match the parts that `monthBarLengths` returns, because they are paired by index.
 * Swapping two entries here would give a colour the width of another kind.
 */
const DEDUCTION_KINDS = [
  { field: 'retenciones_percepciones', text: 'taxes.head_withheld', color: 'bg-fixed-accent' },
  { field: 'iva_credito', text: 'deduction.iva', color: 'bg-ok' },
  { field: 'comisiones_financiero', text: 'settlement.fees', color: 'bg-ink/35' },
] as const

export function TaxMonthsTable({ months }: { months: TaxMonthRow[] }) {
  const t = useTaxesTexts()

  function renderBar(month: TaxMonthRow) {
    // With a largest total of 200, a month of 100 split into 60, 20, 10 and 10 of `otros` gets the
    // widths 30, 10 and 5. The remaining 5 of its 50 stay empty.
    const widths = monthBarLengths(month, months)
    const parts = DEDUCTION_KINDS.map(({ field, text, color }, index) => ({
      tip: `${t(text)}: ${formatMoney(month[field])}`,
      width: widths[index] ?? 0,
      color,
    }))
    return <SplitBar parts={parts} className="@5xl:min-w-60 min-w-20" />
  }

  const columns: Array<BreakdownColumn<NamedGroup & TaxMonthRow>> = [
    { key: 'mes', header: t('an.month'), render: ({ nombre }) => <span className="whitespace-nowrap">{nombre}</span> },
    ...DEDUCTION_KINDS.map(({ field, text }) => ({
      key: field,
      header: t(text),
      render: (row: TaxMonthRow) => formatMoney(row[field]),
    })),
    { key: 'peso', header: t('taxes.head_share'), align: 'left', render: renderBar },
    {
      key: 'total',
      header: t('taxes.total'),
      main: true,
      render: ({ total }) => <span className="font-semibold">{formatMoney(total)}</span>,
    },
  ]
  // Adds the two `NamedGroup` fields: the month itself, such as 2026-06, is the key and its
  // capitalized label the name.
  const rows = months.map((month) => ({ ...month, clave: month.mes, nombre: capitalize(monthLabel(month.mes)) }))
  return <BreakdownTable label={t('an.trend')} columns={columns} rows={rows} fitsFrom={700} empty={t('an.no_months')} />
}
