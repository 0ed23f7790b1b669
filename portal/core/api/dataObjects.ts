import { del, get, patch, path, post, withQuery } from './call.ts'
import type { Fields, Id } from './commonRecords.ts'

export type Proposal = { clave: string; categoria: string; titulo: string; por_que: string; pedido: string }

export type RowOptions = {
  buscar?: string
  orden?: string
  dir?: string
  /** Ask for deleted rows. */
  bajas?: boolean
  limite?: number
  offset?: number
  filtro?: unknown[]
}

type RowImport = { encabezados: string[]; filas: unknown[]; mapeo?: unknown; confirmar?: boolean }
type SavedRates = { guardadas: number; errores: Array<{ fila: number; mensaje: string }> }

const objectList = (list: 'sources' | 'pending' | 'rules') => (key?: string) =>
  get(key ? path`/object-${list}?objeto=${key}` : path`/object-${list}`)

/** The tables that users define, each known by its key. */
export const dataObjectCalls = {
  objects: () => get(path`/objects`),
  objectRows(key: string, options: RowOptions = {}) {
    const bajas = options.bajas ? 1 : undefined
    const filtro = options.filtro?.length ? JSON.stringify(options.filtro) : undefined
    return get(withQuery(path`/objects/${key}/rows?`, { ...options, bajas, filtro }, 'notBlank'))
  },
  createObjRow: (key: string, valores: Fields) => post(path`/objects/${key}/rows`, { valores }),
  updateObjRow: (key: string, row: Id, valores: Fields) =>
    patch<{ pendiente_creado?: unknown }>(path`/objects/${key}/rows/${row}`, { valores }),
  deleteObjRow: (key: string, row: Id) => del(path`/objects/${key}/rows/${row}`),
  restoreObjRow: (key: string, row: Id) => post(path`/objects/${key}/rows/${row}/restore`),
  objRowHistory: (key: string, row: Id) => get(path`/objects/${key}/rows/${row}/history`),
  objRowRelated: (key: string, row: Id) =>
    get<{ desde: unknown; datos: unknown }>(path`/objects/${key}/rows/${row}/related`),
  importObjRows: (key: string, file: RowImport) => post<{ mapeo: unknown }>(path`/objects/${key}/import`, file),

  proposals: () => get<Proposal[]>(path`/proposals`),
  decideProposal: (key: string, estado: 'aceptada' | 'descartada') => post(path`/proposals/${key}`, { estado }),

  objSources: objectList('sources'),
  runObjSource: (id: Id) => post(path`/object-sources/${id}/run`),
  setObjSource: (id: Id, change: { activo: boolean }) => patch(path`/object-sources/${id}`, change),
  objPending: objectList('pending'),
  resolvePending: (id: Id, aprobar: boolean, motivo?: string) => post(path`/object-pending/${id}`, { aprobar, motivo }),
  objRules: objectList('rules'),
  setObjRule: (id: Id, change: { activo: boolean }) => patch(path`/object-rules/${id}`, change),
  saveRates: (filas: unknown[]) => post<SavedRates>(path`/fx-rates`, { filas }),
}
