// How each kind of widget takes to the filters of its section. A kind that is not named takes them all.

import { asRecord } from '#base/values.ts'
import type { WidgetRecord } from '#core/api/boardRecords.ts'
import { RECONCILIATIONS, SCREENS } from './screenKinds.ts'

export type FilteredWidget = Pick<WidgetRecord, 'tipo' | 'fuente'>

/** Neither filtered nor searched by the section. */
const SELF_CONTAINED = [...RECONCILIATIONS, 'flujo_caja', 'vista', 'banco', 'cuentas_corrientes']
/** With neither a period nor a search. */
const TIMELESS = ['nota', 'ejecuciones', 'calendario', 'agenda', 'cronograma', 'cobros_estado', 'cierre']

const IGNORED = new Set([...SELF_CONTAINED, 'cotizaciones', 'reloj', 'objeto', 'kanban', 'formulario', 'presupuesto'])
const WITHOUT_PERIOD = new Set([...TIMELESS, 'cuentas', 'hallazgos'])
const WITHOUT_SEARCH = new Set([...SELF_CONTAINED, ...TIMELESS, ...SCREENS])
const CHARTS = new Set([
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
])

export const takesFilters = ({ tipo }: FilteredWidget) => !IGNORED.has(tipo)
export const takesPeriod = ({ tipo }: FilteredWidget) => !WITHOUT_PERIOD.has(tipo)
export const takesSearch = ({ tipo, fuente }: FilteredWidget) => !asRecord(fuente).origen && !WITHOUT_SEARCH.has(tipo)
export const leavesWithCharts = ({ tipo }: FilteredWidget) => CHARTS.has(tipo)
