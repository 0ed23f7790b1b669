/*
 * Shows a widget's points on the province map, or in a table when `asTable` is set.
 */
import type { WidgetPoint } from '#core/api/widgetRecords.ts'
import type { WidgetBodyProps } from '../lazyKindComponent.tsx'
import { PointsTable } from '../tables/ChartTables.tsx'
import { widgetValueFormat } from '../valueFormats.ts'
import { MapWidget } from './MapWidget.tsx'

/**
 * Shared, so that the `useMemo` in `MapWidget` sees the same array on each render.
 */
const NO_POINTS: WidgetPoint[] = []

export function MapBody({ w: widget, d: payload, asTable }: WidgetBodyProps) {
  const points = payload.puntos ?? NO_POINTS
  return asTable ? (
    <PointsTable w={widget} points={points} />
  ) : (
    <MapWidget points={points} f={widgetValueFormat(widget.fuente)} />
  )
}
