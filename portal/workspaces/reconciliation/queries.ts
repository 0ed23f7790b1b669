import { keepPreviousData, queryOptions } from '@tanstack/react-query'
import { isRecord } from '#base/values.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { DashboardRun, ReconciliationType, Side, SideCounts } from '#core/api/bankAccountingRecords.ts'
import type { Names } from '#core/cacheKeys.ts'
import { isRecordList, validateResponse } from '../shared/validateResponse.ts'
import { isReconciliationMovement, SIDES } from './movements.ts'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'reconcile-fee-sla'> {}
}

/** The cache keys to refresh after every decision about a run. */
export const DECISION_KEYS = [
  'bank-workspace',
  'bank-accounting',
  'bank-groups',
  'bank-history',
  'bank-dashboard',
  'reconcile-control',
  'reconcilers',
] as const

const PAGE_SIZE = 50

/**
 * Identifies a run. `tipo` is the type of the widget and is used in cache keys; the server treats settlement runs as
 * bank runs (see `toServerType`).
 */
export type RunRef = { tipo: ReconciliationType; corrida: string }
export type MovementsView = Side | 'pendientes'

export const toServerType = (tipo: ReconciliationType) => (tipo === 'ventas' ? 'ventas' : 'banco')
export const parametersOfRun = ({ tipo, corrida }: RunRef) => ({ tipo: toServerType(tipo), corrida })

const COUNTS = ['total', 'confirmados', 'propuestos', 'pendientes'] as const

/** Returns whether all counts are present. If one were missing, a month or run would look finished. */
const hasAllCounts = (sides: Partial<Record<Side, SideCounts>>) =>
  SIDES.every((side) => COUNTS.every((count) => Number.isFinite(sides[side]?.[count])))

const hasCompleteMonths = ({ mensual }: DashboardRun) => isRecordList(mensual) && mensual.every(hasAllCounts)

export const dashboardQuery = (tipo: ReconciliationType) =>
  queryOptions({
    queryKey: ['bank-dashboard', tipo],
    async queryFn({ signal }) {
      const response = await validateResponse(
        apiClient.bankAccounting({ tipo: toServerType(tipo), vista: 'tablero' }, signal),
        ({ tablero }) => !tablero || (isRecordList(tablero) && tablero.every(hasCompleteMonths)),
      )
      return response.tablero ?? []
    },
    staleTime: 30_000,
  })

/** Fetches the summary of a run. Without `corrida`, the server chooses one. */
export const summaryQuery = (tipo: ReconciliationType, corrida?: string) =>
  queryOptions({
    queryKey: ['bank-accounting', tipo, corrida, 'resumen'],
    queryFn: ({ signal }) =>
      validateResponse(
        apiClient.bankAccounting({ tipo: toServerType(tipo), corrida, vista: 'resumen' }, signal),
        (run) =>
          isRecord(run) &&
          [run.historial, run.desglose_reglas, run.grupos].every((list) => isRecordList(list ?? [])) &&
          (!run.actividad || hasAllCounts(run.actividad)),
      ),
  })

type PageQuery = { origen: MovementsView; tabla: string; pagina: number; solo_pendientes: boolean }

export const movementsQuery = (run: RunRef, query: PageQuery) =>
  queryOptions({
    queryKey: ['bank-workspace', run.tipo, run.corrida, query.origen, query.tabla, query.pagina, query.solo_pendientes],
    async queryFn({ signal }) {
      const page = await validateResponse(
        apiClient.bankAccounting({ ...parametersOfRun(run), vista: 'trabajo', ...query, limite: PAGE_SIZE }, signal),
        ({ workspace, filas }) => isRecord(workspace) && Array.isArray(filas),
      )
      return { ...page, filas: page.filas.filter(isReconciliationMovement) }
    },
    placeholderData: keepPreviousData,
    // Never use a cached page: its old revision would make a valid selection look outdated.
    staleTime: 0,
  })

type GroupsQuery = { buscar: string; pagina: number; solo_diferencias: boolean; solo_confirmados: boolean }

export const fetchGroups = (
  run: RunRef,
  query: (GroupsQuery & { limite: number }) | { grupo: string },
  signal?: AbortSignal,
) =>
  validateResponse(
    apiClient.bankAccounting({ ...parametersOfRun(run), vista: 'cruces', ...query }, signal),
    ({ grupos }) => isRecordList(grupos),
  )

export const groupsQuery = (run: RunRef, query: GroupsQuery) =>
  queryOptions({
    queryKey: [
      'bank-groups',
      run.tipo,
      run.corrida,
      query.buscar,
      query.pagina,
      query.solo_diferencias,
      query.solo_confirmados,
    ],
    queryFn: ({ signal }) => fetchGroups(run, { ...query, limite: PAGE_SIZE }, signal),
    placeholderData: keepPreviousData,
    staleTime: 0,
  })

export const decisionHistoryQuery = (run: RunRef, page: number) =>
  queryOptions({
    queryKey: ['bank-history', run.corrida, page],
    queryFn: ({ signal }) =>
      validateResponse(
        apiClient.bankAccounting({ ...parametersOfRun(run), vista: 'resumen', pagina_historial: page }, signal),
        (response) => isRecordList(response.historial_decisiones ?? []),
      ),
    placeholderData: keepPreviousData,
  })

export const periodCloseQuery = (run: RunRef) =>
  queryOptions({
    queryKey: ['reconcile-control', run.corrida, toServerType(run.tipo)],
    queryFn: () => apiClient.reconcileControlCentro(run.corrida, toServerType(run.tipo)),
    enabled: run.corrida !== '',
  })

/** Fetches the fee audit of one platform, or of all if `plataforma` is empty. */
export const feeAuditQuery = (plataforma: string) =>
  queryOptions({
    queryKey: ['reconcile-fee-sla', plataforma],
    queryFn: () => apiClient.reconcileFeeSla({ plataforma: plataforma || undefined }),
  })
