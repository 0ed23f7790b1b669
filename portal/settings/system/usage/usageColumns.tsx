/*
 * Defines the usage table columns and marks troubling figures in them. Each column pairs a header
 * with a function that reads its cell from a row, and the number factory accepts text or an
 * element as well as a number. That is what lets the failure and error columns return highlighted
 * markup while simple counts are formatted centrally.
 */
import type { ReactNode } from 'react'
import type { ActorCost, ModelOutcome, RequestKindCost, SlowRoute, ToolUse } from '#core/api/systemRecords.ts'
import type { Columns, DataTableColumn } from '#kit/table/columns.ts'
import { formatNumber, formatTypedCents, MISSING } from '#locale/formatNumbers.ts'

/** The share of failures from which the server lists a tool as failing often. */
const OFTEN_PERCENT = 20

/**
 * Null and undefined give the missing mark, so the columns that call this needn't check for a
 * missing measurement.
 */
export const milliseconds = (ms: number | null) => (ms == null ? MISSING : `${formatNumber(ms)} ms`)

/**
 * Returns the bare text when there is no trouble, so ordinary cells get no extra element.
 */
const highlightIf = (text: string, trouble: boolean) =>
  trouble ? <span className="font-semibold text-bad">{text}</span> : text

/** A column for text. Long names are cut, so that the figures stay visible. */
const textColumn = <Row,>(header: string, render: (row: Row) => string): DataTableColumn<Row> => ({
  key: header,
  header,
  render,
  truncate: 260,
})

/**
 * The comma after the type parameter is needed in a .tsx file, where the parser would otherwise
 * take it for a JSX tag. The header is also the key and must be unique within a table.
 */
const numberColumn = <Row,>(header: string, read: (row: Row) => ReactNode): DataTableColumn<Row> => ({
  key: header,
  header,
  align: 'right',
  render(row) {
    const value = read(row)
    // Only real numbers are formatted; text and elements pass through as they are. The nullish
    // check leaves a 0 or an empty text alone and replaces just null and undefined.
    return typeof value === 'number' ? formatNumber(value, 1) : (value ?? MISSING)
  },
})

/**
 * One column object serves every table whose rows have an average time, since it reads no other
 * field.
 */
const TIME = numberColumn<{ ms_medio: number | null }>('Tiempo', (row) => milliseconds(row.ms_medio))

export const TOOL_COLUMNS: Columns<ToolUse> = [
  textColumn('Herramienta', (tool) => tool.nombre),
  numberColumn('Llamadas', (tool) => tool.llamadas),
  numberColumn('Empresas', (tool) => tool.empresas),
  numberColumn('Máx. en una charla', (tool) => tool.max_en_una_conversacion),
  numberColumn('Fallas', ({ fallas, llamadas }) => {
    // Without calls the division would give NaN, so the share is set to 0 and stays unmarked.
    const percent = llamadas ? Math.round((100 * fallas) / llamadas) : 0
    // The rounded figure is compared, so the mark agrees with what the reader sees: 39 failures in
    // 200 calls are 19.5, shown as 20 % and highlighted.
    return highlightIf(`${percent} %`, percent >= OFTEN_PERCENT)
  }),
  TIME,
]

/**
 * A single error is enough for the mark. The count is formatted here because highlightIf takes
 * text, and the number factory doesn't format text again.
 */
export const ROUTE_COLUMNS: Columns<SlowRoute> = [
  textColumn('Ruta', (route) => route.ruta),
  numberColumn('Pedidos', (route) => route.llamadas),
  numberColumn('Mediana', (route) => milliseconds(route.p50_ms)),
  numberColumn('p95', (route) => milliseconds(route.p95_ms)),
  numberColumn('Máximo', (route) => milliseconds(route.max_ms)),
  numberColumn('Errores', ({ errores_5xx }) => highlightIf(formatNumber(errores_5xx), errores_5xx > 0)),
]

/**
 * An unknown cost stays null and ends up as the missing mark. Multiplying first would turn null
 * into 0; a cost of 0.4 is passed on as 40 cents.
 */
export const ACTOR_COLUMNS: Columns<ActorCost> = [
  textColumn('Quién', (cost) => cost.actor),
  textColumn('Modelo', (cost) => cost.model),
  numberColumn('Llamadas', (cost) => cost.llamadas),
  numberColumn('Caché', (cost) => `${formatNumber(cost.cache_pct, 1)} %`),
  numberColumn('Salida', (cost) => cost.salida),
  TIME,
  numberColumn('USD', ({ usd }) => (usd == null ? null : formatTypedCents(usd * 100))),
]

export const MODEL_COLUMNS: Columns<ModelOutcome> = [
  textColumn('Modelo', (outcome) => outcome.modelo),
  textColumn('Respaldo', (outcome) => (outcome.es_respaldo ? 'sí' : 'no')),
  textColumn('Resultado', (outcome) => outcome.resultado),
  numberColumn('Intentos', (outcome) => outcome.intentos),
  TIME,
]

/**
 * Here the average time is divided by 1000 and shown in seconds, so 1500 ms reads as 1.5 s, unlike
 * the shared column in milliseconds.
 */
export const KIND_COLUMNS: Columns<RequestKindCost> = [
  textColumn('Tipo', (kind) => kind.tipo),
  numberColumn('Turnos', (kind) => kind.turnos),
  numberColumn('Rondas', (kind) => kind.rondas_medias),
  numberColumn('Tiempo', ({ ms_medio }) => (ms_medio == null ? null : `${formatNumber(ms_medio / 1000)} s`)),
  numberColumn('Razonamiento', (kind) => kind.razonamiento_medio),
]
