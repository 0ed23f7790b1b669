// The two kinds of chart whose data have a shape of their own, each with its table view.
import { asNumber } from '#base/values.ts'
import type { WaterfallStep } from '#core/api/widgetRecords.ts'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'
import { AgingChart } from '../charts/AgingChart.tsx'
import { WaterfallChart } from '../charts/WaterfallChart.tsx'
import type { WidgetBodyProps } from '../lazyKind.tsx'
import { EmptyWidgetNotice } from '../notices.tsx'
import { BoxedTable, figureColumn, PointsTable } from '../tables/ChartTables.tsx'
import { widgetValueFormat } from '../valueFormats.ts'
import { readablePoints } from './readablePoints.ts'

export function WaterfallBody({ w, d, asTable }: WidgetBodyProps) {
  const t = useTexts(widgetTexts)
  const fmt = widgetValueFormat(w.fuente)
  const [bruto, neto, pasos] = [asNumber(d.bruto) ?? null, asNumber(d.neto) ?? null, readablePoints(d.pasos)]
  // Without a settlement there is no gross to miss.
  if (bruto === null && neto === null && !pasos.length) return <EmptyWidgetNotice />
  if (!asTable) return <WaterfallChart bruto={bruto} neto={neto} pasos={pasos} fmt={fmt} />
  return (
    <BoxedTable<WaterfallStep>
      label={w.titulo}
      rows={[{ clave: t('w.gross'), valor: bruto }, ...pasos, { clave: t('w.net'), valor: neto }]}
      columns={[
        { key: 'clave', header: t('w.concept'), render: ({ clave }) => clave },
        figureColumn('valor', t('w.m_imp'), ({ valor }) => valor, fmt),
      ]}
    />
  )
}

export function AgingBody({ w, d, asTable }: WidgetBodyProps) {
  const points = d.puntos ?? []
  if (!points.length && !d.sin_fecha?.cantidad) return <EmptyWidgetNotice />
  if (asTable) return <PointsTable w={w} points={points} />
  const fmt = widgetValueFormat(w.fuente)
  return (
    <AgingChart
      points={points}
      vencido={d.vencido ?? null}
      aVencer={d.a_vencer ?? null}
      sinFecha={d.sin_fecha}
      fmt={fmt}
    />
  )
}
