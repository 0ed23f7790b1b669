import type { ReactNode } from 'react'
import type { ActorCost, ModelOutcome, RequestKindCost, SlowRoute, ToolUse } from '#core/api/systemRecords.ts'
import type { Columns, DataTableColumn } from '#kit/table/columns.ts'
import { formatNumber, formatTypedCents, MISSING } from '#locale/formatNumbers.ts'

/** From this share on the server counts a tool among those that fail often. */
const OFTEN_PERCENT = 20

export const milliseconds = (ms: number | null) => (ms == null ? MISSING : `${formatNumber(ms)} ms`)

const alarming = (text: string, trouble: boolean) =>
  trouble ? <span className="font-semibold text-bad">{text}</span> : text

/** A long name is cut, so that it never pushes the figures out. */
const words = <Row,>(header: string, render: (row: Row) => string): DataTableColumn<Row> => ({
  key: header,
  header,
  render,
  truncate: 260,
})

const figure = <Row,>(header: string, read: (row: Row) => ReactNode): DataTableColumn<Row> => ({
  key: header,
  header,
  align: 'right',
  render(row) {
    const value = read(row)
    return typeof value === 'number' ? formatNumber(value, 1) : (value ?? MISSING)
  },
})

const TIME = figure<{ ms_medio: number | null }>('Tiempo', (row) => milliseconds(row.ms_medio))

export const TOOL_COLUMNS: Columns<ToolUse> = [
  words('Herramienta', (tool) => tool.nombre),
  figure('Llamadas', (tool) => tool.llamadas),
  figure('Empresas', (tool) => tool.empresas),
  figure('Máx. en una charla', (tool) => tool.max_en_una_conversacion),
  figure('Fallas', ({ fallas, llamadas }) => {
    const percent = llamadas ? Math.round((100 * fallas) / llamadas) : 0
    return alarming(`${percent} %`, percent >= OFTEN_PERCENT)
  }),
  TIME,
]

export const ROUTE_COLUMNS: Columns<SlowRoute> = [
  words('Ruta', (route) => route.ruta),
  figure('Pedidos', (route) => route.llamadas),
  figure('Mediana', (route) => milliseconds(route.p50_ms)),
  figure('p95', (route) => milliseconds(route.p95_ms)),
  figure('Máximo', (route) => milliseconds(route.max_ms)),
  figure('Errores', ({ errores_5xx }) => alarming(formatNumber(errores_5xx), errores_5xx > 0)),
]

export const ACTOR_COLUMNS: Columns<ActorCost> = [
  words('Quién', (cost) => cost.actor),
  words('Modelo', (cost) => cost.model),
  figure('Llamadas', (cost) => cost.llamadas),
  figure('Caché', (cost) => `${formatNumber(cost.cache_pct, 1)} %`),
  figure('Salida', (cost) => cost.salida),
  TIME,
  figure('USD', ({ usd }) => (usd == null ? null : formatTypedCents(usd * 100))),
]

export const MODEL_COLUMNS: Columns<ModelOutcome> = [
  words('Modelo', (outcome) => outcome.modelo),
  words('Respaldo', (outcome) => (outcome.es_respaldo ? 'sí' : 'no')),
  words('Resultado', (outcome) => outcome.resultado),
  figure('Intentos', (outcome) => outcome.intentos),
  TIME,
]

export const KIND_COLUMNS: Columns<RequestKindCost> = [
  words('Tipo', (kind) => kind.tipo),
  figure('Turnos', (kind) => kind.turnos),
  figure('Rondas', (kind) => kind.rondas_medias),
  figure('Tiempo', ({ ms_medio }) => (ms_medio == null ? null : `${formatNumber(ms_medio / 1000)} s`)),
  figure('Razonamiento', (kind) => kind.razonamiento_medio),
]
