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
import { MarkdownLazy } from '#messages/markdown/MarkdownLazy.tsx'
import { fnv1aBase36 } from './hashes.ts'
import { type KindComponent, lazyKind } from './lazyKind.tsx'
import { EmptyWidgetNotice } from './notices.tsx'
import { AgingBody, WaterfallBody } from './points/FixedShapes.tsx'
import { ComparisonMosaic } from './tiles/ComparisonMosaic.tsx'
import { DailyHeatmap } from './tiles/DailyHeatmap.tsx'
import { FindingsList } from './tiles/FindingsList.tsx'
import { JobRunsList } from './tiles/JobRunsList.tsx'
import { KpiTile } from './tiles/KpiTile.tsx'
import { PeriodComparison } from './tiles/PeriodComparison.tsx'
import { rowCurrency, widgetValueFormat } from './valueFormats.ts'
import { workspaceProps } from './workspaceProps.ts'

const reconciliationKind = (tipo: ReconciliationType) =>
  lazyKind(
    () => import('#workspaces/reconciliation/BankAccountingWidget.tsx'),
    'BankAccountingWidget',
    ({ w: widget }) => ({ tipo, sectionId: widget.seccion_id, widgetId: widget.id }),
  )

/** The component for each kind of widget, in alphabetical order. `BodyByShape` renders all other kinds. */
export const WIDGET_KINDS: Record<string, KindComponent> = {
  agenda: lazyKind(
    () => import('./dueDates/DueDateAgenda.tsx'),
    'DueDateAgenda',
    ({ w: widget, d: payload, onMes }) =>
      'mes' in payload && { d: payload as AgendaData, onMes, currency: rowCurrency({}, widget.fuente) },
  ),
  antiguedad: AgingBody,
  banco: lazyKind(
    () => import('#workspaces/banks/BanksPage.tsx'),
    'BanksPage',
    ({ d: payload, preview, filtros }) => ({
      preview,
      embedded: !preview,
      filtros,
      initialData: payload.banco as BanksData | undefined,
    }),
  ),
  calendario: lazyKind(
    () => import('./payouts/CalendarWidget.tsx'),
    'CalendarWidget',
    ({ d: payload, onMes, onPick }) => 'mes' in payload && { d: payload as SettlementCalendar, onMes, onPick },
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
    ({ d: payload }) => ({ d: payload as CloseData }),
  ),
  cobros: lazyKind(
    () => import('#workspaces/collections/CollectionsWorkspace.tsx'),
    'CollectionsWorkspace',
    workspaceProps,
  ),
  cobros_estado: lazyKind(
    () => import('./payouts/CobrosEstadoWidget.tsx'),
    'CobrosEstadoWidget',
    ({ d: payload }) => ({ d: payload.cobros_estado as PayoutStatusSummary | undefined }),
  ),
  comparativo: PeriodComparison,
  conciliacion_bancaria: reconciliationKind('banco'),
  conciliacion_liquidaciones: reconciliationKind('liquidaciones'),
  conciliacion_ventas: reconciliationKind('ventas'),
  cotizaciones: lazyKind(
    () => import('./rates/FxRatesWidget.tsx'),
    'FxRatesWidget',
    ({ d: payload, preview }) => Boolean(payload.cotizaciones) && { d: payload.cotizaciones as LatestRates, preview },
  ),
  crm_pipeline: lazyKind(
    () => import('#workspaces/pipeline/CrmPipelineWorkspace.tsx'),
    'CrmPipelineWorkspace',
    workspaceProps,
  ),
  cronograma: lazyKind(
    () => import('./dueDates/TimelineWidget.tsx'),
    'TimelineWidget',
    ({ w: widget, d: payload, asTable }) =>
      Boolean(payload.cronograma) && { w: widget, d: payload.cronograma as TimelineData, asTable },
  ),
  cuentas: lazyKind(
    () => import('./cash/AccountsWidget.tsx'),
    'AccountsWidget',
    ({ d: payload }) => ({ d: payload as AccountsPayload }),
  ),
  cuentas_corrientes: lazyKind(
    () => import('#workspaces/current-accounts/CurrentAccountsWorkspace.tsx'),
    'CurrentAccountsWorkspace',
    workspaceProps,
  ),
  ejecuciones: ({ d: payload }) => <JobRunsList jobs={payload.jobs ?? []} />,
  facturas: lazyKind(() => import('#workspaces/bills/InvoicesWorkspace.tsx'), 'InvoicesWorkspace', workspaceProps),
  finanzas_personales: lazyKind(
    () => import('#workspaces/household/PersonalFinanceWorkspace.tsx'),
    'PersonalFinanceWorkspace',
    workspaceProps,
  ),
  flujo_caja: lazyKind(
    () => import('./cash/TreasuryProjection.tsx'),
    'TreasuryProjection',
    ({ d: payload, filtros }) => Boolean(payload.caja) && { d: payload.caja as TreasuryProjectionData, filtros },
  ),
  formulario: lazyKind(
    () => import('./objects/ObjectForm.tsx'),
    'ObjectForm',
    ({ d: payload, preview }) => Boolean(payload.objeto) && { object: payload.objeto as DataObject, preview },
  ),
  // If `hallazgos` is missing, the server has not checked anything. Then do not say that there is nothing to report.
  hallazgos: ({ d: payload }) =>
    payload.hallazgos ? <FindingsList findings={payload.hallazgos} /> : <EmptyWidgetNotice />,
  impuestos: lazyKind(() => import('#workspaces/taxes/TaxesWorkspace.tsx'), 'TaxesWorkspace', workspaceProps),
  inversiones: lazyKind(
    () => import('#workspaces/investments/portfolio/InvestmentPortfolio.tsx'),
    'InvestmentPortfolio',
    ({ w: widget, d: payload, preview }) =>
      Boolean(payload.inversiones) && {
        data: payload.inversiones as PortfolioData,
        view: widget.fuente?.vista_inversiones,
        preview,
      },
  ),
  kanban: lazyKind(
    () => import('./objects/board/ObjectKanban.tsx'),
    'ObjectKanban',
    ({ d: payload, preview }) =>
      Boolean(payload.objeto && payload.etapas) && {
        object: payload.objeto as DataObject,
        board: payload as ObjectBoard,
        preview,
      },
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
  nota: ({ d: payload }) => <MarkdownLazy text={payload.texto ?? ''} />,
  objeto: lazyKind(
    () => import('./objects/ObjectTable.tsx'),
    'ObjectTable',
    ({ w: widget, d: payload, preview }) => {
      const objeto = payload.objeto as DataObject | undefined
      if (!objeto) return undefined
      const filas = (payload.filas_objeto ?? []) as ObjectRow[]
      const page = { objeto, filas, total: payload.total_filas ?? 0, totales: payload.totales ?? {} }
      return { object: objeto, filter: widget.fuente?.filtro, preview: preview ? page : undefined }
    },
  ),
  presupuesto: lazyKind(
    () => import('./budget/BudgetWidget.tsx'),
    'BudgetWidget',
    ({ w: widget, d: payload }) =>
      Boolean(payload.meses && payload.resumen) && {
        d: payload as BudgetWidgetData,
        currency: rowCurrency({}, widget.fuente),
      },
  ),
  progreso: lazyKind(
    () => import('./targets/ProgressWidget.tsx'),
    'ProgressWidget',
    ({ w: widget, d: payload }) => ({ d: payload, f: widgetValueFormat(widget.fuente) }),
  ),
  promociones: lazyKind(
    () => import('#workspaces/promotions/PromotionsWorkspace.tsx'),
    'PromotionsWorkspace',
    workspaceProps,
  ),
  reloj: lazyKind(
    () => import('./targets/ClockWidget.tsx'),
    'ClockWidget',
    ({ d: payload }) => ({ d: payload.reloj as ClockData | undefined }),
  ),
  rentabilidad: lazyKind(
    () => import('#workspaces/result/ProfitabilityWorkspace.tsx'),
    'ProfitabilityWorkspace',
    workspaceProps,
  ),
  tabla: lazyKind(
    () => import('./tables/TableWidget.tsx'),
    'TableWidget',
    ({ w: widget, d: payload }) => ({ d: payload, source: widget.fuente, storageId: widget.id }),
  ),
  ventas: lazyKind(() => import('#workspaces/card-sales/SalesWorkspace.tsx'), 'SalesWorkspace', workspaceProps),
  vista: lazyKind(
    () => import('./views/VistaFrame.tsx'),
    'VistaFrame',
    ({ w: widget, filtros }) => ({
      id: widget.id,
      title: widget.titulo,
      alto: widget.fuente?.alto,
      filtros,
      rev: fnv1aBase36(widget.fuente),
    }),
  ),
  visualizacion: lazyKind(
    () => import('./designed/VisualizationView.tsx'),
    'VisualizationView',
    ({ w: widget, d: payload, asTable }) => {
      const [design, rows] = [widget.fuente?.visualizacion, payload.visualizacion?.filas]
      return Boolean(design) && Array.isArray(rows) && { design, rows, title: widget.titulo, asTable }
    },
  ),
} satisfies Record<Exclude<WidgetKind, ShapedKind>, KindComponent>
