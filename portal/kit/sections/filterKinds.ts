// How each kind of widget takes to the filters of its section. A kind that is not named takes them all.

import { asRecord } from '#base/values.ts'
import type { WidgetKind, WidgetRecord } from '#core/api/boardRecords.ts'
import { RECONCILIATIONS, SCREENS } from './screenKinds.ts'

export type FilteredWidget = Pick<WidgetRecord, 'tipo' | 'fuente'>

/** Neither filtered nor searched by the section. */
const SELF_CONTAINED: WidgetKind[] = [...RECONCILIATIONS, 'flujo_caja', 'vista', 'banco', 'cuentas_corrientes']
/** With neither a period nor a search. */
const TIMELESS: WidgetKind[] = ['nota', 'ejecuciones', 'calendario', 'agenda', 'cronograma', 'cobros_estado', 'cierre']

const kindSet = (...kinds: WidgetKind[]) => new Set<string>(kinds)

const IGNORED = kindSet(...SELF_CONTAINED, 'cotizaciones', 'reloj', 'objeto', 'kanban', 'formulario', 'presupuesto')
const WITHOUT_PERIOD = kindSet(...TIMELESS, 'cuentas', 'hallazgos')
const WITHOUT_SEARCH = kindSet(...SELF_CONTAINED, ...TIMELESS, ...SCREENS)
const CHARTS = kindSet(
  'barras',
  'dona',
  'linea',
  'area',
  'columnas',
  'apilado',
  'mapa',
  'visualizacion',
  'comparativo',
  'mosaico',
)

export const takesFilters = ({ tipo }: FilteredWidget) => !IGNORED.has(tipo)
export const takesPeriod = ({ tipo }: FilteredWidget) => !WITHOUT_PERIOD.has(tipo)
export const takesSearch = ({ tipo, fuente }: FilteredWidget) => !asRecord(fuente).origen && !WITHOUT_SEARCH.has(tipo)
export const leavesWithCharts = ({ tipo }: FilteredWidget) => CHARTS.has(tipo)
