// What each kind of widget is: how its card treats it, and which filters of its section reach it.

import { asRecord } from '#base/values.ts'
import type { WidgetKind, WidgetRecord } from '#core/api/boardRecords.ts'
import type { Permission } from '#core/api/sessionRecords.ts'

/** Without the one that its kind names, a card does not ask the server. */
const RIGHTS = ['ver_conciliacion', 'ver_impuestos'] as const satisfies Permission[]

type Trait =
  | (typeof RIGHTS)[number]
  | 'screen' // a whole screen, with a header and a search of its own
  | 'ownPeriod' // a screen that says itself which days it shows, in place of a subtitle
  | 'hidesPeriod' // a screen that hides the section's period in every view, and so from the start
  | 'reconciliation'
  | 'page' // designed by the agent; it stands without a card, and asks for its data itself
  | 'ownTable' // the company's own, which no section filter narrows
  | 'figure'
  | 'chart' // with the chart/data switch, the expanded view and the CSV
  | 'noTableEntry' // a chart whose menu in a section does not switch to its table as well
  | 'hideable' // goes when the section's charts are hidden
  | 'ownHeader'
  | 'noSubtitle'
  | 'namesNoPeriod' // in its subtitle
  | 'ignoresFilters' // all of the section's but its search
  | 'ignoresPeriod'
  | 'ignoresSearch'

const RECONCILIATION: Trait[] = ['reconciliation', 'screen', 'ownPeriod', 'ignoresFilters', 'ver_conciliacion']

/** A kind without traits is a card with a subtitle, and takes all filters of its section. */
const KINDS: Record<WidgetKind, Trait[]> = {
  agenda: ['namesNoPeriod', 'ignoresPeriod', 'ignoresSearch'],
  antiguedad: ['chart', 'namesNoPeriod'],
  apilado: ['chart', 'hideable'],
  area: ['chart', 'hideable'],
  banco: ['screen', 'ownPeriod', 'ignoresFilters', 'ver_conciliacion'],
  barras: ['chart', 'hideable'],
  calendario: ['namesNoPeriod', 'ignoresPeriod', 'ignoresSearch'],
  calor: [],
  cartera_inversiones: ['screen', 'ownPeriod'],
  cascada: ['chart'],
  cheques: ['screen', 'ownPeriod'],
  cierre: ['screen', 'ownPeriod', 'ignoresPeriod'],
  cobros: ['screen', 'ownPeriod'],
  cobros_estado: ['namesNoPeriod', 'ignoresPeriod', 'ignoresSearch'],
  columnas: ['chart', 'hideable'],
  comparativo: ['hideable'],
  conciliacion_bancaria: RECONCILIATION,
  conciliacion_liquidaciones: RECONCILIATION,
  conciliacion_ventas: RECONCILIATION,
  cotizaciones: ['noSubtitle', 'ignoresFilters'],
  crm_pipeline: ['screen', 'hidesPeriod'],
  cronograma: ['chart', 'namesNoPeriod', 'ignoresPeriod', 'ignoresSearch'],
  cuentas: ['namesNoPeriod', 'ignoresPeriod'],
  cuentas_corrientes: ['screen', 'ignoresFilters'],
  desglose: ['chart', 'noTableEntry'],
  dona: ['chart', 'hideable'],
  ejecuciones: ['ignoresPeriod', 'ignoresSearch'],
  facturas: ['screen', 'ownPeriod'],
  finanzas_personales: ['screen', 'hidesPeriod'],
  flujo_caja: ['screen', 'ownPeriod', 'ignoresFilters'],
  formulario: ['ownTable'],
  hallazgos: ['namesNoPeriod', 'ignoresPeriod'],
  impuestos: ['screen', 'ownPeriod', 'ver_impuestos'],
  inversiones: ['ownHeader'],
  kanban: ['ownTable'],
  kpi: ['figure'],
  linea: ['chart', 'hideable'],
  liquidaciones: ['screen', 'ownPeriod'],
  mapa: ['chart', 'hideable'],
  mosaico: ['hideable'],
  nota: ['noSubtitle', 'ignoresPeriod', 'ignoresSearch'],
  objeto: ['ownTable'],
  presupuesto: ['ignoresFilters'],
  progreso: ['figure'],
  promociones: ['screen', 'ownPeriod'],
  reloj: ['ignoresFilters'],
  rentabilidad: ['screen'],
  tabla: [],
  ventas: ['screen', 'ownPeriod'],
  vista: ['page', 'noSubtitle', 'ignoresFilters', 'ignoresSearch'],
  visualizacion: ['chart', 'noTableEntry', 'hideable'],
}

/** A kind that only a newer server knows has no trait. */
const TRAITS = new Map<string, Trait[]>(Object.entries(KINDS))

export type FilteredWidget = Pick<WidgetRecord, 'tipo' | 'fuente'>
type Kind = Pick<WidgetRecord, 'tipo'>

const has =
  (...anyOf: Trait[]) =>
  ({ tipo }: Kind) =>
    anyOf.some((trait) => TRAITS.get(tipo)?.includes(trait))

export const isReconciliationKind = has('reconciliation')
export const isOwnTable = has('ownTable')
export const isFigure = has('figure')
export const isChartKind = has('chart')
export const isTimeless = has('hidesPeriod')
export const loadsOwnData = has('reconciliation', 'page')
export const hasOwnHeader = has('screen', 'ownHeader')
export const isFlatInSection = has('screen', 'page')
export const hasNoSubtitle = has('ownPeriod', 'ownTable', 'noSubtitle')
export const hidesPeriodLabel = has('namesNoPeriod')
export const hasTableEntry = (w: Kind) => isChartKind(w) && !has('noTableEntry')(w)
export const permissionFor = (w: Kind) => RIGHTS.find((right) => has(right)(w))

export const takesFilters = (w: Kind) => !has('ownTable', 'ignoresFilters')(w)
export const takesPeriod = (w: Kind) => !has('ignoresPeriod')(w)
export const takesSearch = (w: FilteredWidget) => !asRecord(w.fuente).origen && !has('screen', 'ignoresSearch')(w)
export const isHiddenWithCharts = has('hideable')
