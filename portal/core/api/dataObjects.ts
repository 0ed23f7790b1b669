import { appliedIfRemoved, appliedIfSaved, del, get, patch, path, post, withQuery } from './call.ts'
import type { Fields, Id } from './commonRecords.ts'
import { assertRowUnchanged } from './concurrentChanges.ts'
import type {
  ColumnMapping,
  HistoryEntry,
  ImportTable,
  ObjectImportReply,
  ObjectPendingChange,
  ObjectRows,
  ObjectRule,
  ObjectSource,
  RelatedRows,
  SavedRates,
  SavedRow,
  SentRate,
} from './objectRecords.ts'
import { anyRecord, anyResponse, responseWith, rows, validRows } from './responseChecks.ts'

export type Proposal = { clave: string; categoria: string; titulo: string; por_que: string; pedido: string }

type RowOptions = {
  buscar?: string
  orden?: string
  dir?: string
  /** Whether to fetch the deleted rows. */
  bajas?: boolean
  limite?: number
  offset?: number
  filtro?: unknown[]
}

type RowImport = ImportTable & { mapeo?: ColumnMapping; confirmar?: boolean }

const createObjectListCall =
  <Item>(list: 'sources' | 'pending' | 'rules') =>
  (key?: string) =>
    get(key ? path`/object-${list}?objeto=${key}` : path`/object-${list}`, rows<Item>)

type ActiveChange = { activo: boolean }

/** Calls for the tables that users define ("objects"). Each table has a key. */
export const dataObjectCalls = {
  objects: () => get(path`/objects`, anyResponse),
  objectRows(key: string, options: RowOptions = {}, signal?: AbortSignal) {
    const bajas = options.bajas ? 1 : undefined
    const filtro = options.filtro?.length ? JSON.stringify(options.filtro) : undefined
    return get(
      withQuery(path`/objects/${key}/rows?`, { ...options, bajas, filtro }, 'notBlank'),
      responseWith<ObjectRows>({ filas: 'rows' }),
      signal,
    )
  },
  createObjRow: (key: string, valores: Fields) =>
    post(path`/objects/${key}/rows`, { valores }, { response: anyRecord<SavedRow> }),
  updateObjRow: (key: string, row: Id, valores: Fields) =>
    patch(path`/objects/${key}/rows/${row}`, { valores }, { response: anyRecord<SavedRow> }),
  deleteObjRow: (key: string, row: Id) => del(path`/objects/${key}/rows/${row}`),
  /** Can be repeated: restoring a row twice changes nothing more. */
  restoreObjRow: (key: string, row: Id) =>
    post(path`/objects/${key}/rows/${row}/restore`, undefined, { idempotent: true }),
  objRowHistory: (key: string, row: Id) => get(path`/objects/${key}/rows/${row}/history`, rows<HistoryEntry>),
  objRowRelated: (key: string, row: Id) =>
    get(path`/objects/${key}/rows/${row}/related`, responseWith<RelatedRows>({ desde: 'rows', datos: 'rows' })),
  importObjRows: (key: string, file: RowImport) =>
    post(path`/objects/${key}/import`, file, {
      readOnly: !file.confirmar,
      response: responseWith<ObjectImportReply>({}),
    }),

  proposals: () => get(path`/proposals`, validRows<Proposal>),
  decideProposal: (key: string, estado: 'aceptada' | 'descartada') =>
    post(
      path`/proposals/${key}`,
      { estado },
      { wasApplied: async () => (await dataObjectCalls.proposals()).every(({ clave }) => clave !== key) },
    ),

  objSources: createObjectListCall<ObjectSource>('sources'),
  runObjSource: (id: Id) => post(path`/object-sources/${id}/run`),
  setObjSource: (id: string, change: ActiveChange) =>
    patch(
      path`/object-sources/${id}`,
      change,
      appliedIfSaved<ObjectSource>({ id, ...change }, dataObjectCalls.objSources),
    ),
  objPending: createObjectListCall<ObjectPendingChange>('pending'),
  /**
   * Approves or rejects a pending change. After a lost response, a change that is no longer pending shows that the
   * decision was saved.
   */
  async resolvePending(shown: ObjectPendingChange, aprobar: boolean, motivo?: string) {
    // Otherwise an approval could overwrite what a colleague has entered in the row since.
    if (aprobar) await assertRowUnchanged(shown, dataObjectCalls.objPending, ['cambios'])
    return post(
      path`/object-pending/${shown.id}`,
      { aprobar, motivo },
      appliedIfRemoved(shown.id, dataObjectCalls.objPending),
    )
  },
  objRules: createObjectListCall<ObjectRule>('rules'),
  setObjRule: (id: string, change: ActiveChange) =>
    patch(path`/object-rules/${id}`, change, appliedIfSaved<ObjectRule>({ id, ...change }, dataObjectCalls.objRules)),
  /** Sending the rates twice is safe: new rates replace those of the same day, currency and kind. */
  saveRates: (filas: SentRate[]) =>
    post(path`/fx-rates`, { filas }, { idempotent: true, response: responseWith<SavedRates>({ guardadas: 'number' }) }),
}
