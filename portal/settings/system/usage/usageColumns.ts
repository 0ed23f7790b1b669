/*
 * Describes the columns of the usage tables as data: a header, an alignment or width limit, and a
 * function from a row to its cell. Two small factories build them, one for text and one for
 * figures. The figure factory formats plain numbers and fills gaps, so a column formats its own
 * value only when it needs a unit or another scale.
 */
import type { ReactNode } from 'react'
import type { ActorCost, ModelOutcome, RequestKindCost, SlowRoute, ToolUse } from '#core/api/systemRecords.ts'
import type { Columns, DataTableColumn } from '#kit/table/columns.ts'
import { formatCentsForInput, formatNumber, MISSING } from '#locale/formatNumbers.ts'

/**
 * The loose comparison catches undefined as well as null. A measured 0 still counts as a value and
 * is shown with its unit.
 */
export const formatMilliseconds = (ms: number | null) => (ms == null ? MISSING : `${formatNumber(ms)} ms`)

/** Returns a column for text. It cuts off long names, so that the columns with figures stay visible. */
const createTextColumn = <Row>(header: string, render: (row: Row) => string): DataTableColumn<Row> => ({
  key: header,
  header,
  render,
  truncate: 260,
})

/**
 * The header doubles as the key, so two columns of one table can't share a header.
 */
const createNumberColumn = <Row>(header: string, getValue: (row: Row) => ReactNode): DataTableColumn<Row> => ({
  key: header,
  header,
  align: 'right',
  render(row) {
    const value = getValue(row)
    // Plain numbers are formatted here, while text that already has its unit passes unchanged.
    // Null and undefined become the missing mark; 0 is a number and stays visible.
    return typeof value === 'number' ? formatNumber(value, 1) : (value ?? MISSING)
  },
})

/**
 * Asks only for the average time, so it fits any row type that has that field, and several tables
 * share this one object.
 */
const AVERAGE_TIME_COLUMN = createNumberColumn<{ ms_medio: number | null }>('Tiempo', (row) =>
  formatMilliseconds(row.ms_medio),
)

/**
 * The failure share is rounded to a whole percentage: 3 failures in 40 calls are 7.5, shown as 8
 * %. With no calls it is 0, as the division would give NaN.
 */
export const TOOL_COLUMNS: Columns<ToolUse> = [
  createTextColumn('Herramienta', (tool) => tool.nombre),
  createNumberColumn('Llamadas', (tool) => tool.llamadas),
  createNumberColumn('Empresas', (tool) => tool.empresas),
  createNumberColumn('Máx. en una charla', (tool) => tool.max_en_una_conversacion),
  createNumberColumn('Fallas', ({ fallas, llamadas }) => `${llamadas ? Math.round((100 * fallas) / llamadas) : 0} %`),
  AVERAGE_TIME_COLUMN,
]

export const ROUTE_COLUMNS: Columns<SlowRoute> = [
  createTextColumn('Ruta', (route) => route.ruta),
  createNumberColumn('Pedidos', (route) => route.llamadas),
  createNumberColumn('Mediana', (route) => formatMilliseconds(route.p50_ms)),
  createNumberColumn('p95', (route) => formatMilliseconds(route.p95_ms)),
  createNumberColumn('Máximo', (route) => formatMilliseconds(route.max_ms)),
  createNumberColumn('Errores', (route) => route.errores_5xx),
]

/**
 * A null cost has to be caught before the multiplication, since null times 100 is 0 and an unknown
 * cost would look free. A cost of 1.25 reaches the formatter as 125 cents.
 */
export const ACTOR_COLUMNS: Columns<ActorCost> = [
  createTextColumn('Quién', (cost) => cost.actor),
  createTextColumn('Modelo', (cost) => cost.model),
  createNumberColumn('Llamadas', (cost) => cost.llamadas),
  createNumberColumn('Caché', (cost) => `${formatNumber(cost.cache_pct, 1)} %`),
  createNumberColumn('Salida', (cost) => cost.salida),
  AVERAGE_TIME_COLUMN,
  createNumberColumn('USD', ({ usd }) => (usd == null ? null : formatCentsForInput(usd * 100))),
]

export const MODEL_COLUMNS: Columns<ModelOutcome> = [
  createTextColumn('Modelo', (outcome) => outcome.modelo),
  createTextColumn('Respaldo', (outcome) => (outcome.es_respaldo ? 'sí' : 'no')),
  createTextColumn('Resultado', (outcome) => outcome.resultado),
  createNumberColumn('Intentos', (outcome) => outcome.intentos),
  AVERAGE_TIME_COLUMN,
]

/**
 * Shows the time in seconds instead of milliseconds, so it can't use the shared time column: 2500
 * ms becomes 2.5 s. The null check keeps a missing time from turning into 0 s.
 */
export const REQUEST_KIND_COLUMNS: Columns<RequestKindCost> = [
  createTextColumn('Tipo', (kind) => kind.tipo),
  createNumberColumn('Turnos', (kind) => kind.turnos),
  createNumberColumn('Rondas', (kind) => kind.rondas_medias),
  createNumberColumn('Tiempo', ({ ms_medio }) => (ms_medio == null ? null : `${formatNumber(ms_medio / 1000)} s`)),
  createNumberColumn('Razonamiento', (kind) => kind.razonamiento_medio),
]
