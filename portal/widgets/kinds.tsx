import { MarkdownLazy } from '#messages/markdown/MarkdownLazy.tsx'
import { type KindDrawer, lazyKind } from './lazyKind.tsx'
import { AgingBody, WaterfallBody } from './points/FixedShapes.tsx'
import { ComparisonMosaic } from './tiles/ComparisonMosaic.tsx'
import { DailyHeatmap } from './tiles/DailyHeatmap.tsx'
import { FindingsList } from './tiles/FindingsList.tsx'
import { JobRunsList } from './tiles/JobRunsList.tsx'
import { KpiTile } from './tiles/KpiTile.tsx'
import { PeriodComparison } from './tiles/PeriodComparison.tsx'

/**
 * What draws each kind, one entry for each, in alphabetical order. A kind that is not here, as `barras`, `columnas`,
 * `linea`, `area`, `apilado`, `dona` and `desglose`, is drawn by the shape of its data.
 */
export const WIDGET_KINDS: Record<string, KindDrawer> = {
  antiguedad: AgingBody,
  calor: DailyHeatmap,
  cascada: WaterfallBody,
  comparativo: PeriodComparison,
  ejecuciones: ({ d }) => <JobRunsList jobs={d.jobs ?? []} />,
  hallazgos: ({ d }) => <FindingsList findings={d.hallazgos ?? []} />,
  kpi: KpiTile,
  mosaico: ComparisonMosaic,
  nota: ({ d }) => <MarkdownLazy text={d.texto ?? ''} />,
  tabla: lazyKind(
    () => import('./tables/TableWidget.tsx'),
    'TableWidget',
    ({ w, d }) => ({ d, source: w.fuente, storageId: w.id }),
  ),
}
