import type { ReconciliationType } from '#core/api/bankAccountingRecords.ts'
import type { BanksData } from '#core/api/bankRecords.ts'
import type { ShapedKind, WidgetKind } from '#core/api/boardRecords.ts'
import type { CloseData } from '#core/api/closeRecords.ts'
import type { BudgetWidgetData, DataObject, LatestRates, ObjectBoard, ObjectRow } from '#core/api/objectRecords.ts'
import type { PortfolioData } from '#core/api/portfolioRecords.ts'
import type {
  AccountsPayload,
  AgendaData,
  ClockData,
  PayoutStatusSummary,
  SettlementCalendar,
  TimelineData,
  TreasuryProjectionData,
} from '#core/api/treasuryRecords.ts'
import { SpanishOnly } from '#kit/page/SpanishOnly.tsx'
import { MarkdownLazy } from '#messages/markdown/MarkdownLazy.tsx'
import { type KindDrawer, lazyKind } from './lazyKind.tsx'
import { EmptyWidgetNotice } from './notices.tsx'
import { AgingBody, WaterfallBody } from './points/FixedShapes.tsx'
import { fnv1aBase36 } from './revisions.ts'
import { ComparisonMosaic } from './tiles/ComparisonMosaic.tsx'
import { DailyHeatmap } from './tiles/DailyHeatmap.tsx'
import { FindingsList } from './tiles/FindingsList.tsx'
import { JobRunsList } from './tiles/JobRunsList.tsx'
import { KpiTile } from './tiles/KpiTile.tsx'
import { PeriodComparison } from './tiles/PeriodComparison.tsx'
import { rowCurrency, widgetValueFormat } from './valueFormats.ts'
import { workspaceProps } from './workspaceProps.ts'

const reconciliation = (tipo: ReconciliationType) =>
  lazyKind(
    () => import('#workspaces/reconciliation/BankAccountingWidget.tsx'),
    'BankAccountingWidget',
    ({ w }) => ({ tipo, sectionId: w.seccion_id, widgetId: w.id }),
  )

/** For a workspace that is not translated. A preview of it stands on a page that may be. */
const inSpanish =
  (Kind: KindDrawer): KindDrawer =>
  (body) =>
    body.preview ? (
      <Kind {...body} />
    ) : (
      <SpanishOnly>
        <Kind {...body} />
      </SpanishOnly>
    )

/**
 * What draws each kind, one entry for each, in alphabetical order. What is not here is drawn by the shape of its data.
 */
export const WIDGET_KINDS: Record<string, KindDrawer> = {
  agenda: lazyKind(
    () => import('./dueDates/DueDateAgenda.tsx'),
    'DueDateAgenda',
    ({ w, d, onMes }) => 'mes' in d && { d: d as AgendaData, onMes, currency: rowCurrency({}, w.fuente) },
  ),
  antiguedad: AgingBody,
  banco: inSpanish(
    lazyKind(
      () => import('#workspaces/banks/BanksPage.tsx'),
      'BanksPage',
      ({ d, preview, filtros }) => ({
        preview,
        embedded: !preview,
        filtros,
        initialData: d.banco as BanksData | undefined,
      }),
    ),
  ),
  calendario: lazyKind(
    () => import('./payouts/CalendarWidget.tsx'),
    'CalendarWidget',
    ({ d, onMes, onPick }) => 'mes' in d && { d: d as SettlementCalendar, onMes, onPick },
  ),
  calor: DailyHeatmap,
  cartera_inversiones: lazyKind(
    () => import('#workspaces/investments/banks/InvestmentsWorkspace.tsx'),
    'InvestmentsWorkspace',
    workspaceProps,
  ),
  cascada: WaterfallBody,
  cheques: lazyKind(() => import('#workspaces/checks/ChecksWorkspace.tsx'), 'ChecksWorkspace', workspaceProps),
  cierre: lazyKind(
    () => import('#workspaces/month-end/close/ClosingWorkspace.tsx'),
    'ClosingWorkspace',
    ({ d }) => ({ d: d as CloseData }),
  ),
  cobros: lazyKind(
    () => import('#workspaces/collections/CollectionsWorkspace.tsx'),
    'CollectionsWorkspace',
    workspaceProps,
  ),
  cobros_estado: lazyKind(
    () => import('./payouts/CobrosEstadoWidget.tsx'),
    'CobrosEstadoWidget',
    ({ d }) => ({ d: d.cobros_estado as PayoutStatusSummary | undefined }),
  ),
  comparativo: PeriodComparison,
  conciliacion_bancaria: reconciliation('banco'),
  conciliacion_liquidaciones: reconciliation('liquidaciones'),
  conciliacion_ventas: reconciliation('ventas'),
  cotizaciones: lazyKind(
    () => import('./rates/FxRatesWidget.tsx'),
    'FxRatesWidget',
    ({ d, preview }) => Boolean(d.cotizaciones) && { d: d.cotizaciones as LatestRates, preview },
  ),
  crm_pipeline: inSpanish(
    lazyKind(() => import('#workspaces/pipeline/CrmPipelineWorkspace.tsx'), 'CrmPipelineWorkspace', workspaceProps),
  ),
  cronograma: lazyKind(
    () => import('./dueDates/TimelineWidget.tsx'),
    'TimelineWidget',
    ({ w, d, asTable }) => Boolean(d.cronograma) && { w, d: d.cronograma as TimelineData, asTable },
  ),
  cuentas: lazyKind(
    () => import('./cash/AccountsWidget.tsx'),
    'AccountsWidget',
    ({ d }) => ({ d: d as AccountsPayload }),
  ),
  cuentas_corrientes: lazyKind(
    () => import('#workspaces/current-accounts/CurrentAccountsWorkspace.tsx'),
    'CurrentAccountsWorkspace',
    workspaceProps,
  ),
  ejecuciones: ({ d }) => <JobRunsList jobs={d.jobs ?? []} />,
  facturas: lazyKind(() => import('#workspaces/bills/InvoicesWorkspace.tsx'), 'InvoicesWorkspace', workspaceProps),
  finanzas_personales: inSpanish(
    lazyKind(
      () => import('#workspaces/household/PersonalFinanceWorkspace.tsx'),
      'PersonalFinanceWorkspace',
      workspaceProps,
    ),
  ),
  flujo_caja: lazyKind(
    () => import('./cash/TreasuryProjection.tsx'),
    'TreasuryProjection',
    ({ d, filtros }) => Boolean(d.caja) && { d: d.caja as TreasuryProjectionData, filtros },
  ),
  formulario: lazyKind(
    () => import('./objects/ObjectForm.tsx'),
    'ObjectForm',
    ({ d, preview }) => Boolean(d.objeto) && { object: d.objeto as DataObject, preview },
  ),
  // Only an answer that has looked may say that all is well.
  hallazgos: ({ d }) => (d.hallazgos ? <FindingsList findings={d.hallazgos} /> : <EmptyWidgetNotice />),
  impuestos: lazyKind(() => import('#workspaces/taxes/TaxesWorkspace.tsx'), 'TaxesWorkspace', workspaceProps),
  inversiones: inSpanish(
    lazyKind(
      () => import('#workspaces/investments/portfolio/InvestmentPortfolio.tsx'),
      'InvestmentPortfolio',
      ({ w, d, preview }) =>
        Boolean(d.inversiones) && { data: d.inversiones as PortfolioData, view: w.fuente?.vista_inversiones, preview },
    ),
  ),
  kanban: lazyKind(
    () => import('./objects/board/ObjectKanban.tsx'),
    'ObjectKanban',
    ({ d, preview }) =>
      Boolean(d.objeto && d.etapas) && { object: d.objeto as DataObject, board: d as ObjectBoard, preview },
  ),
  kpi: KpiTile,
  liquidaciones: lazyKind(
    () => import('#workspaces/settlements/SettlementsWorkspace.tsx'),
    'SettlementsWorkspace',
    workspaceProps,
  ),
  mapa: lazyKind(
    () => import('./map/MapBody.tsx'),
    'MapBody',
    (body) => body,
  ),
  mosaico: ComparisonMosaic,
  nota: ({ d }) => <MarkdownLazy text={d.texto ?? ''} />,
  objeto: lazyKind(
    () => import('./objects/ObjectTable.tsx'),
    'ObjectTable',
    ({ w, d, preview }) => {
      const objeto = d.objeto as DataObject | undefined
      if (!objeto) return undefined
      const filas = (d.filas_objeto ?? []) as ObjectRow[]
      const page = { objeto, filas, total: d.total_filas ?? 0, totales: d.totales ?? {} }
      return { object: objeto, filter: w.fuente?.filtro, preview: preview ? page : undefined }
    },
  ),
  presupuesto: lazyKind(
    () => import('./budget/BudgetWidget.tsx'),
    'BudgetWidget',
    ({ w, d }) => Boolean(d.meses && d.resumen) && { d: d as BudgetWidgetData, currency: rowCurrency({}, w.fuente) },
  ),
  progreso: lazyKind(
    () => import('./targets/ProgressWidget.tsx'),
    'ProgressWidget',
    ({ w, d }) => ({ d, f: widgetValueFormat(w.fuente) }),
  ),
  promociones: lazyKind(
    () => import('#workspaces/promotions/PromotionsWorkspace.tsx'),
    'PromotionsWorkspace',
    workspaceProps,
  ),
  reloj: lazyKind(
    () => import('./targets/ClockWidget.tsx'),
    'ClockWidget',
    ({ d }) => ({ d: d.reloj as ClockData | undefined }),
  ),
  rentabilidad: lazyKind(
    () => import('#workspaces/result/ProfitabilityWorkspace.tsx'),
    'ProfitabilityWorkspace',
    workspaceProps,
  ),
  tabla: lazyKind(
    () => import('./tables/TableWidget.tsx'),
    'TableWidget',
    ({ w, d }) => ({ d, source: w.fuente, storageId: w.id }),
  ),
  ventas: lazyKind(() => import('#workspaces/card-sales/SalesWorkspace.tsx'), 'SalesWorkspace', workspaceProps),
  vista: lazyKind(
    () => import('./views/VistaFrame.tsx'),
    'VistaFrame',
    ({ w, filtros }) => ({ id: w.id, title: w.titulo, alto: w.fuente?.alto, filtros, rev: fnv1aBase36(w.fuente) }),
  ),
  visualizacion: lazyKind(
    () => import('./designed/VisualizationView.tsx'),
    'VisualizationView',
    ({ w, d, asTable }) => {
      const [design, rows] = [w.fuente?.visualizacion, d.visualizacion?.filas]
      return Boolean(design) && Array.isArray(rows) && { design, rows, title: w.titulo, asTable }
    },
  ),
} satisfies Record<Exclude<WidgetKind, ShapedKind>, KindDrawer>
