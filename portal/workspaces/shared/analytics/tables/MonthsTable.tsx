/*
 * Turns months into the named groups that `BreakdownTable` expects: `mes` becomes the row key, and
 * its label becomes the visible name. It passes no sort order, so the rows first appear in the
 * order of `months`.
 */
import type { NamedGroup } from '#core/api/analyticRecords.ts'
import { monthLabel } from '#locale/months.ts'
import { analyticsTexts } from '#locale/texts/analytics.ts'
import { useTexts } from '#locale/translate.ts'
import { type BreakdownColumn, BreakdownTable } from './BreakdownTable.tsx'

export type MonthColumn<Month> = BreakdownColumn<NamedGroup & Month>

type Props<Month> = { months: Month[]; columns: Array<MonthColumn<Month>>; fitsFrom: number }

/** Shows one row per month. The first column, with the month's name, is added to `columns`. */
export function MonthsTable<Month extends { mes: string }>({ months, columns, fitsFrom }: Props<Month>) {
  const t = useTexts(analyticsTexts)
  // It has no `sort` or `total`, and it must stay first, because `BreakdownTable` aligns the first
  // column left and the others right by default.
  const month: MonthColumn<Month> = {
    key: 'mes',
    header: t('an.month'),
    render: ({ nombre }) => <span className="whitespace-nowrap capitalize">{nombre}</span>,
  }
  return (
    <BreakdownTable
      label={t('an.trend')}
      columns={[month, ...columns]}
      rows={months.map((row) => ({ ...row, clave: row.mes, nombre: monthLabel(row.mes) }))}
      fitsFrom={fitsFrom}
      empty={t('an.no_months')}
    />
  )
}
