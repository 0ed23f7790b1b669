import type { ReactNode } from 'react'
import type { Amount, ComparisonRow } from '#core/api/widgetRecords.ts'
import { PlatformName } from '#core/platforms/PlatformBadge.tsx'
import { classNames } from '#core/ui/classNames.ts'
import type { Columns } from '#kit/table/columns.ts'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'
import type { WidgetBodyProps } from '../lazyKind.tsx'
import { EmptyWidgetNotice } from '../notices.tsx'
import { changeColour, groupsByInstitution } from '../sourceWords.ts'
import { BoxedTable, figureColumn } from '../tables/ChartTables.tsx'
import { formatChange, widgetValueFormat } from '../valueFormats.ts'

function totalRow(clave: string, actual: Amount, anterior: Amount): ComparisonRow {
  const diferencia = actual === null || anterior === null ? null : actual - anterior
  const variacion = diferencia !== null && anterior ? diferencia / Math.abs(anterior) : null
  return { clave, actual, anterior, diferencia, variacion }
}

export function PeriodComparison({ w, d }: WidgetBodyProps) {
  const t = useTexts(widgetTexts)
  if (!d.filas_comparativo?.length) return <EmptyWidgetNotice />
  const fmt = widgetValueFormat(w.fuente)
  const total = totalRow(t('w.total'), d.total_actual ?? null, d.total_anterior ?? null)
  const cell = (row: ComparisonRow, text: ReactNode, colour?: string) => (
    <span className={classNames(row === total && 'font-bold', colour)}>{text}</span>
  )
  const columns: Columns<ComparisonRow> = [
    {
      key: 'clave',
      header: t('w.concept'),
      truncate: 260,
      render: (row) =>
        row !== total && groupsByInstitution(w) ? (
          <PlatformName name={row.clave} size={18} className="flex" />
        ) : (
          cell(row, row.clave)
        ),
    },
    figureColumn(
      'actual',
      t('widget.this_period'),
      (row) => row.actual,
      (value, row) => cell(row, fmt(value)),
    ),
    figureColumn(
      'anterior',
      t('widget.previous'),
      (row) => row.anterior,
      (value) => <span className="text-muted">{fmt(value)}</span>,
    ),
    figureColumn(
      'diferencia',
      t('widget.difference'),
      (row) => row.diferencia,
      (value, row) => cell(row, fmt(value), changeColour(w, value)),
    ),
    figureColumn(
      'variacion',
      t('widget.change'),
      (row) => row.variacion,
      (value) => <span className={changeColour(w, value)}>{formatChange(value ?? null)}</span>,
    ),
  ]
  return <BoxedTable label={w.titulo} columns={columns} rows={[...d.filas_comparativo, total]} height="24rem" />
}
