import type { WidgetPoint } from '#core/api/widgetRecords.ts'
import type { WidgetBodyProps } from '../lazyKind.tsx'
import { PointsTable } from '../tables/ChartTables.tsx'
import { widgetValueFormat } from '../valueFormats.ts'
import { MapWidget } from './MapWidget.tsx'

const NO_POINTS: WidgetPoint[] = []

export function MapBody({ w, d, asTable }: WidgetBodyProps) {
  const points = d.puntos ?? NO_POINTS
  return asTable ? <PointsTable w={w} points={points} /> : <MapWidget points={points} f={widgetValueFormat(w.fuente)} />
}
