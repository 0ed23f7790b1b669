import type { ReactNode } from 'react'
import type { Amount, ComparisonRow } from '#core/api/widgetRecords.ts'
import { PlatformName } from '#core/platforms/PlatformBadge.tsx'
import { classNames } from '#core/ui/classNames.ts'
import type { Columns } from '#kit/table/columns.ts'
import { TwoLines } from '#kit/table/TwoLines.tsx'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'
import type { WidgetBodyProps } from '../lazyKind.tsx'
import { EmptyWidgetNotice } from '../notices.tsx'
import { changeColour, groupsByInstitution } from '../sourceLabels.ts'
import { BoxedTable, figureColumn } from '../tables/ChartTables.tsx'
import { formatChange, widgetValueFormat } from '../valueFormats.ts'

function totalRow(clave: string, actual: Amount, anterior: Amount): ComparisonRow {
  const diferencia = actual === null || anterior === null ? null : actual - anterior
  const variacion = diferencia !== null && anterior ? diferencia / Math.abs(anterior) : null
  return { clave, actual, anterior, diferencia, variacion }
}

export function PeriodComparison({ w: widget, d: payload }: WidgetBodyProps) {
  const t = useTexts(widgetTexts)
  if (!payload.filas_comparativo?.length) return <EmptyWidgetNotice />
  const format = widgetValueFormat(widget.fuente)
  const total = totalRow(t('w.total'), payload.total_actual ?? null, payload.total_anterior ?? null)
  const cell = (row: ComparisonRow, text: ReactNode, colour?: string) => (
    <span className={classNames(row === total && 'font-bold', colour)}>{text}</span>
  )
  const name = (row: ComparisonRow) =>
    row !== total && groupsByInstitution(widget) ? (
      <PlatformName name={row.clave} size={18} className="flex" />
    ) : (
      cell(row, row.clave)
    )
  const change = ({ variacion }: ComparisonRow) => (
    <span className={changeColour(widget, variacion)}>{formatChange(variacion)}</span>
  )
  const columns: Columns<ComparisonRow> = [
    { key: 'clave', header: t('w.concept'), truncate: 320, render: name },
    figureColumn(
      'actual',
      t('widget.this_period'),
      (row) => row.actual,
      (value, row) => cell(row, format(value)),
    ),
    figureColumn(
      'anterior',
      t('widget.previous'),
      (row) => row.anterior,
      (value) => <span className="text-muted">{format(value)}</span>,
    ),
    figureColumn(
      'diferencia',
      t('widget.difference'),
      (row) => row.diferencia,
      (value, row) => cell(row, format(value), changeColour(widget, value)),
    ),
    figureColumn(
      'variacion',
      t('widget.change'),
      (row) => row.variacion,
      (_, row) => change(row),
    ),
  ]
  // In a narrow card, the change moves to a second line, where it is visible without scrolling.
  const folded: Columns<ComparisonRow> = [
    {
      key: 'clave',
      header: t('w.concept'),
      truncate: 320,
      render: (row) => <TwoLines secondLine={`${t('widget.previous')}: ${format(row.anterior)}`}>{name(row)}</TwoLines>,
    },
    figureColumn(
      'actual',
      t('widget.this_period'),
      (row) => row.actual,
      (value, row) => <TwoLines secondLine={change(row)}>{cell(row, format(value))}</TwoLines>,
    ),
  ]
  return (
    <BoxedTable
      label={widget.titulo}
      columns={columns}
      narrow={{ under: 620, columns: folded }}
      rows={[...payload.filas_comparativo, total]}
      height="24rem"
    />
  )
}
