/*
 * Maps the kind of a widget to the component that draws its body. Entries built with
 * `lazyKindComponent` fetch their module when they first render, while those that name an imported
 * component or an inline function are ready at once. A lazy entry's converter picks the
 * component's props out of the general body props, and a falsy result shows the empty notice.
 * Converters that return an object in any case, such as those of `reloj` and `cobros_estado`,
 * render even with undefined data. `satisfies` makes the compiler demand an entry for every
 * `WidgetKind` outside `ShapedKind`, but the declared `Record<string, …>` accepts any string as a
 * lookup key.
 */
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
import { type KindComponent, lazyKindComponent } from './lazyKindComponent.tsx'
import { EmptyWidgetNotice } from './notices.tsx'
import { AgingBody, WaterfallBody } from './points/waterfallAndAging.tsx'
import { ComparisonMosaic } from './tiles/ComparisonMosaic.tsx'
import { DailyHeatmap } from './tiles/DailyHeatmap.tsx'
import { FindingsList } from './tiles/FindingsList.tsx'
import { JobRunsList } from './tiles/JobRunsList.tsx'
import { KpiTile } from './tiles/KpiTile.tsx'
import { PeriodComparison } from './tiles/PeriodComparison.tsx'
import { rowCurrency, widgetValueFormat } from './valueFormats.ts'
import { workspaceProps } from './workspaceProps.ts'

/**
 * The three reconciliation kinds share one component and differ just in `tipo`, which the closure
 * fixes when the table is built: `conciliacion_ventas` passes 'ventas', for example. The converter
 * ignores the payload and hands over ids instead, so it returns an object every time and the empty
 * notice never shows for these kinds. The three entries import the same module, which the module
 * system evaluates once, though each call makes its own wrapper.
 */
const createReconciliationKind = (tipo: ReconciliationType) =>
  lazyKindComponent(
    () => import('#workspaces/reconciliation/BankAccountingWidget.tsx'),
    'BankAccountingWidget',
    ({ w: widget }) => ({ tipo, sectionId: widget.seccion_id, widgetId: widget.id }),
  )

/** The component for each kind of widget, in alphabetical order. `SeriesOrPointsBody` renders all other kinds. */
export const WIDGET_KINDS: Record<string, KindComponent> = {
  agenda: lazyKindComponent(
    () => import('./dueDates/DueDateAgenda.tsx'),
    'DueDateAgenda',
    ({ w: widget, d: payload, onMes }) =>
      'mes' in payload && { d: payload as AgendaData, onMes, currency: rowCurrency({}, widget.fuente) },
  ),
  antiguedad: AgingBody,
  banco: lazyKindComponent(
    () => import('#workspaces/banks/BanksPage.tsx'),
    'BanksPage',
    ({ d: payload, preview, filtros }) => ({
      preview,
      embedded: !preview,
      filtros,
      initialData: payload.banco as BanksData | undefined,
    }),
  ),
  calendario: lazyKindComponent(
    () => import('./payouts/CalendarWidget.tsx'),
    'CalendarWidget',
    ({ d: payload, onMes, onPick }) => 'mes' in payload && { d: payload as SettlementCalendar, onMes, onPick },
  ),
  calor: DailyHeatmap,
  cartera_inversiones: lazyKindComponent(
    () => import('#workspaces/investments/banks/InvestmentsWorkspace.tsx'),
    'InvestmentsWorkspace',
    workspaceProps,
  ),
  cascada: WaterfallBody,
  cheques: lazyKindComponent(() => import('#workspaces/checks/ChecksWorkspace.tsx'), 'ChecksWorkspace', workspaceProps),
  cierre: lazyKindComponent(
    () => import('#workspaces/month-end/close/ClosingWorkspace.tsx'),
    'ClosingWorkspace',
    ({ d: payload }) => ({ d: payload as CloseData }),
  ),
  cobros: lazyKindComponent(
    () => import('#workspaces/collections/CollectionsWorkspace.tsx'),
    'CollectionsWorkspace',
    workspaceProps,
  ),
  cobros_estado: lazyKindComponent(
    () => import('./payouts/CobrosEstadoWidget.tsx'),
    'CobrosEstadoWidget',
    ({ d: payload }) => ({ d: payload.cobros_estado as PayoutStatusSummary | undefined }),
  ),
  comparativo: PeriodComparison,
  conciliacion_bancaria: createReconciliationKind('banco'),
  conciliacion_liquidaciones: createReconciliationKind('liquidaciones'),
  conciliacion_ventas: createReconciliationKind('ventas'),
  cotizaciones: lazyKindComponent(
    () => import('./rates/FxRatesWidget.tsx'),
    'FxRatesWidget',
    ({ d: payload, preview }) => Boolean(payload.cotizaciones) && { d: payload.cotizaciones as LatestRates, preview },
  ),
  crm_pipeline: lazyKindComponent(
    () => import('#workspaces/pipeline/CrmPipelineWorkspace.tsx'),
    'CrmPipelineWorkspace',
    workspaceProps,
  ),
  cronograma: lazyKindComponent(
    () => import('./dueDates/TimelineWidget.tsx'),
    'TimelineWidget',
    ({ w: widget, d: payload, asTable }) =>
      Boolean(payload.cronograma) && { w: widget, d: payload.cronograma as TimelineData, asTable },
  ),
  cuentas: lazyKindComponent(
    () => import('./cash/AccountsWidget.tsx'),
    'AccountsWidget',
    ({ d: payload }) => ({ d: payload as AccountsPayload }),
  ),
  cuentas_corrientes: lazyKindComponent(
    () => import('#workspaces/current-accounts/CurrentAccountsWorkspace.tsx'),
    'CurrentAccountsWorkspace',
    workspaceProps,
  ),
  // A payload without `jobs` is passed on as an empty list, so `JobRunsList` cannot tell "no data"
  // from "no runs". The entry for `hallazgos` does keep those two cases apart.
  ejecuciones: ({ d: payload }) => <JobRunsList jobs={payload.jobs ?? []} />,
  facturas: lazyKindComponent(
    () => import('#workspaces/bills/InvoicesWorkspace.tsx'),
    'InvoicesWorkspace',
    workspaceProps,
  ),
  finanzas_personales: lazyKindComponent(
    () => import('#workspaces/household/PersonalFinanceWorkspace.tsx'),
    'PersonalFinanceWorkspace',
    workspaceProps,
  ),
  flujo_caja: lazyKindComponent(
    () => import('./cash/TreasuryProjection.tsx'),
    'TreasuryProjection',
    ({ d: payload, filtros }) => Boolean(payload.caja) && { d: payload.caja as TreasuryProjectionData, filtros },
  ),
  formulario: lazyKindComponent(
    () => import('./objects/ObjectForm.tsx'),
    'ObjectForm',
    ({ d: payload, preview }) => Boolean(payload.objeto) && { object: payload.objeto as DataObject, preview },
  ),
  // If `hallazgos` is missing, the server has not checked anything. In that case, do not say that there is nothing to
  // report.
  hallazgos: ({ d: payload }) =>
    payload.hallazgos ? <FindingsList findings={payload.hallazgos} /> : <EmptyWidgetNotice />,
  impuestos: lazyKindComponent(() => import('#workspaces/taxes/TaxesWorkspace.tsx'), 'TaxesWorkspace', workspaceProps),
  inversiones: lazyKindComponent(
    () => import('#workspaces/investments/portfolio/InvestmentPortfolio.tsx'),
    'InvestmentPortfolio',
    ({ w: widget, d: payload, preview }) =>
      Boolean(payload.inversiones) && {
        data: payload.inversiones as PortfolioData,
        view: widget.fuente?.vista_inversiones,
        preview,
      },
  ),
  kanban: lazyKindComponent(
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
  liquidaciones: lazyKindComponent(
    () => import('#workspaces/settlements/SettlementsWorkspace.tsx'),
    'SettlementsWorkspace',
    workspaceProps,
  ),
  mapa: lazyKindComponent(
    () => import('./map/MapBody.tsx'),
    'MapBody',
    (body) => body,
  ),
  mosaico: ComparisonMosaic,
  // A note without `texto` still goes to `MarkdownLazy`, as empty text, and not to the empty
  // notice. The fallback also means that the component receives a string when the field is null or
  // undefined.
  nota: ({ d: payload }) => <MarkdownLazy text={payload.texto ?? ''} />,
  objeto: lazyKindComponent(
    () => import('./objects/ObjectTable.tsx'),
    'ObjectTable',
    ({ w: widget, d: payload, preview }) => {
      // The cast informs the compiler but checks nothing at run time. Adding `undefined` to it
      // keeps the compiler demanding the test on the next line.
      const objeto = payload.objeto as DataObject | undefined
      // The object's definition is the one thing this kind cannot do without, so its absence alone
      // leads to the empty notice. An object that is defined but has no rows passes, and the table
      // renders for it.
      if (!objeto) return undefined
      // Missing rows become an empty list, so `filas` in the page below is an array even when the
      // payload carries just the definition.
      const filas = (payload.filas_objeto ?? []) as ObjectRow[]
      // Shorthand keys make the local names part of the shape that `ObjectTable` receives, so
      // renaming `objeto` or `filas` here would change the prop. With a payload that holds just
      // `objeto`, the page is that object, no rows, a total of 0 and empty `totales`.
      const page = { objeto, filas, total: payload.total_filas ?? 0, totales: payload.totales ?? {} }
      // `preview` is a page of data here, not the flag that other entries pass under that name.
      // Outside a preview it is undefined even if the payload brought rows, and the component gets
      // just the object and the widget's filter.
      return { object: objeto, filter: widget.fuente?.filtro, preview: preview ? page : undefined }
    },
  ),
  presupuesto: lazyKindComponent(
    () => import('./budget/BudgetWidget.tsx'),
    'BudgetWidget',
    ({ w: widget, d: payload }) =>
      Boolean(payload.meses && payload.resumen) && {
        d: payload as BudgetWidgetData,
        currency: rowCurrency({}, widget.fuente),
      },
  ),
  progreso: lazyKindComponent(
    () => import('./targets/ProgressWidget.tsx'),
    'ProgressWidget',
    ({ w: widget, d: payload }) => ({ d: payload, f: widgetValueFormat(widget.fuente) }),
  ),
  promociones: lazyKindComponent(
    () => import('#workspaces/promotions/PromotionsWorkspace.tsx'),
    'PromotionsWorkspace',
    workspaceProps,
  ),
  reloj: lazyKindComponent(
    () => import('./targets/ClockWidget.tsx'),
    'ClockWidget',
    ({ d: payload }) => ({ d: payload.reloj as ClockData | undefined }),
  ),
  rentabilidad: lazyKindComponent(
    () => import('#workspaces/result/ProfitabilityWorkspace.tsx'),
    'ProfitabilityWorkspace',
    workspaceProps,
  ),
  tabla: lazyKindComponent(
    () => import('./tables/TableWidget.tsx'),
    'TableWidget',
    ({ w: widget, d: payload }) => ({ d: payload, source: widget.fuente, storageId: widget.id }),
  ),
  ventas: lazyKindComponent(
    () => import('#workspaces/card-sales/SalesWorkspace.tsx'),
    'SalesWorkspace',
    workspaceProps,
  ),
  vista: lazyKindComponent(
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
  visualizacion: lazyKindComponent(
    () => import('./designed/VisualizationView.tsx'),
    'VisualizationView',
    ({ w: widget, d: payload, asTable }) => {
      // The two halves come from different places: the design is stored in the widget's source,
      // the rows arrive with the payload. Either may be missing, hence the optional chaining on
      // both.
      const [design, rows] = [widget.fuente?.visualizacion, payload.visualizacion?.filas]
      // An empty array passes the check, so a design with zero rows still renders. The empty
      // notice shows if there is no design, or if the rows are missing or not an array.
      // `Boolean()` turns a missing design into a plain `false`, one of the falsy values that the
      // converter's return type accepts.
      return Boolean(design) && Array.isArray(rows) && { design, rows, title: widget.titulo, asTable }
    },
  ),
} satisfies Record<Exclude<WidgetKind, ShapedKind>, KindComponent>
