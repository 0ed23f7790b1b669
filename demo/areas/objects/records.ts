/*
 * Defines how an organization's tables, rows, pending changes, sources and rules are held in
 * memory, with the lookups that the routes, parser and views share. One OwnTables holds them all,
 * and its parts are changed in place. A pending change points to the same Row object as its table
 * does, so a row must be updated, not replaced by a copy.
 */
import type {
  DataObject,
  HistoryEntry,
  ObjectField,
  ObjectRule,
  ObjectSource,
  ObjectValue,
} from '#core/api/objectRecords.ts'
import { rejectRequest } from '../../demo.ts'

export type Values = Record<string, ObjectValue>
export type Field = ObjectField & { formula?: (values: Values) => number | null; totalled?: boolean }

/** `history` is sorted oldest first, and begins with the creation of the row. */
export type Row = { id: string; values: Values; removed: boolean; history: HistoryEntry[] }

/**
 * The map keeps rows in the order they were added, and the views rely on that to list the newest
 * first.
 */
export type Table = { definition: DataObject & { campos: Field[] }; rows: Map<string, Row> }

export type Author = { username: string; name: string }
export type PendingChange = { id: string; table: Table; row: Row; values: Values; author: Author; at: string }

export type OwnTables = {
  tables: Table[]
  pending: PendingChange[]
  sources: Array<ObjectSource & { objeto: string }>
  rules: Array<ObjectRule & { objeto: string }>
}

export const fieldsOf = ({ definition }: Table): Field[] => definition.campos
export const rowTitle = ({ definition }: Table, { values }: Row) => String(values[definition.campo_titulo] ?? '—')

export const findTable = ({ tables }: OwnTables, key: unknown) =>
  tables.find(({ definition }) => definition.clave === key) ?? rejectRequest(404, 'No encontramos esa tabla.')

export const findRow = ({ rows }: Table, id: string) => rows.get(id) ?? rejectRequest(404, 'No encontramos esa fila.')

/** Returns the title and state of the row that a relation refers to. */
export function findRelated(ownTables: OwnTables, { objetivo }: Field, id: ObjectValue | undefined) {
  const table = findTable(ownTables, objetivo)
  // An empty relation finds no row and gives undefined; a removed row is still found, with `baja`
  // set.
  const row = table.rows.get(String(id))
  return row && { titulo: rowTitle(table, row), baja: row.removed }
}
