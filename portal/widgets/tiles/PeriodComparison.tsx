import type { ReactNode } from 'react'
import type { Amount, ComparisonRow } from '#core/api/widgetRecords.ts'
import { PlatformName } from '#core/platforms/PlatformBadge.tsx'
import { classNames } from '#core/ui/classNames.ts'
import type { Columns } from '#kit/table/columns.ts'
import { TwoLines } from '#kit/table/TwoLines.tsx'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'
import type { WidgetBodyProps } from '../lazyKindComponent.tsx'
import { EmptyWidgetNotice } from '../notices.tsx'
import { colorClassOfChange, isGroupedByInstitution } from '../sourceLabels.ts'
import { createValueColumn, ScrollableTable } from '../tables/ChartTables.tsx'
import { formatChangeInPercent, widgetValueFormat } from '../valueFormats.ts'

function createTotalRow(clave: string, actual: Amount, anterior: Amount): ComparisonRow {
  const diferencia = actual === null || anterior === null ? null : actual - anterior
  const variacion = diferencia !== null && anterior ? diferencia / Math.abs(anterior) : null
  return { clave, actual, anterior, diferencia, variacion }
}

export function PeriodComparison({ w: widget, d: payload }: WidgetBodyProps) {
  const t = useTexts(widgetTexts)
  if (!payload.filas_comparativo?.length) return <EmptyWidgetNotice />
  const format = widgetValueFormat(widget.fuente)
  const total = createTotalRow(t('w.total'), payload.total_actual ?? null, payload.total_anterior ?? null)
  const renderCell = (row: ComparisonRow, text: ReactNode, color?: string) => (
    <span className={classNames(row === total && 'font-bold', color)}>{text}</span>
  )
  const renderName = (row: ComparisonRow) =>
    row !== total && isGroupedByInstitution(widget) ? (
      <PlatformName name={row.clave} size={18} className="flex" />
    ) : (
      renderCell(row, row.clave)
    )
  const renderChange = ({ variacion }: ComparisonRow) => (
    <span className={colorClassOfChange(widget, variacion)}>{formatChangeInPercent(variacion)}</span>
  )
  const columns: Columns<ComparisonRow> = [
    { key: 'clave', header: t('w.concept'), truncate: 320, render: renderName },
    createValueColumn(
      'actual',
      t('widget.this_period'),
      (row) => row.actual,
      (value, row) => renderCell(row, format(value)),
    ),
    createValueColumn(
      'anterior',
      t('widget.previous'),
      (row) => row.anterior,
      (value) => <span className="text-muted">{format(value)}</span>,
    ),
    createValueColumn(
      'diferencia',
      t('widget.difference'),
      (row) => row.diferencia,
      (value, row) => renderCell(row, format(value), colorClassOfChange(widget, value)),
    ),
    createValueColumn(
      'variacion',
      t('widget.change'),
      (row) => row.variacion,
      (_, row) => renderChange(row),
    ),
  ]
  // In a narrow card, show the change on a second line of the cell, so that it is visible without scrolling.
  const narrowColumns: Columns<ComparisonRow> = [
    {
      key: 'clave',
      header: t('w.concept'),
      truncate: 320,
      render: (row) => (
        <TwoLines secondLine={`${t('widget.previous')}: ${format(row.anterior)}`}>{renderName(row)}</TwoLines>
      ),
    },
    createValueColumn(
      'actual',
      t('widget.this_period'),
      (row) => row.actual,
      (value, row) => <TwoLines secondLine={renderChange(row)}>{renderCell(row, format(value))}</TwoLines>,
    ),
  ]
  return (
    <ScrollableTable
      label={widget.titulo}
      columns={columns}
      narrow={{ under: 620, columns: narrowColumns }}
      rows={[...payload.filas_comparativo, total]}
      height="24rem"
    />
  )
}
