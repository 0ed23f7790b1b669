// The waterfall and aging charts, each with its table view. Their data has fields that no other chart uses.
import { asNumber } from '#base/values.ts'
import type { WaterfallStep } from '#core/api/widgetRecords.ts'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'
import { AgingChart } from '../charts/AgingChart.tsx'
import { WaterfallChart } from '../charts/WaterfallChart.tsx'
import type { WidgetBodyProps } from '../lazyKindComponent.tsx'
import { EmptyWidgetNotice } from '../notices.tsx'
import { createValueColumn, PointsTable, ScrollableTable } from '../tables/ChartTables.tsx'
import { widgetValueFormat } from '../valueFormats.ts'
import { normalizePoints } from './normalizePoints.ts'

export function WaterfallBody({ w: widget, d: payload, asTable }: WidgetBodyProps) {
  const t = useTexts(widgetTexts)
  const format = widgetValueFormat(widget.fuente)
  const [bruto, neto, pasos] = [
    asNumber(payload.bruto) ?? null,
    asNumber(payload.neto) ?? null,
    normalizePoints(payload.pasos),
  ]
  // If there is nothing at all, say that the widget is empty, and not that the gross amount is missing.
  if (bruto === null && neto === null && !pasos.length) return <EmptyWidgetNotice />
  if (!asTable) return <WaterfallChart bruto={bruto} neto={neto} pasos={pasos} fmt={format} />
  return (
    <ScrollableTable<WaterfallStep>
      label={widget.titulo}
      rows={[{ clave: t('w.gross'), valor: bruto }, ...pasos, { clave: t('w.net'), valor: neto }]}
      columns={[
        { key: 'clave', header: t('w.concept'), render: ({ clave }) => clave },
        createValueColumn('valor', t('w.m_imp'), ({ valor }) => valor, format),
      ]}
    />
  )
}

export function AgingBody({ w: widget, d: payload, asTable }: WidgetBodyProps) {
  const points = payload.puntos ?? []
  if (!points.length && !payload.sin_fecha?.cantidad) return <EmptyWidgetNotice />
  if (asTable) return <PointsTable w={widget} points={points} />
  const format = widgetValueFormat(widget.fuente)
  return (
    <AgingChart
      points={points}
      vencido={payload.vencido ?? null}
      aVencer={payload.a_vencer ?? null}
      sinFecha={payload.sin_fecha}
      fmt={format}
    />
  )
}
