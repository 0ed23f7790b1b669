import { randomUUID } from 'node:crypto'
import { foldForSearch } from '#base/text.ts'
import { asList, isRecord } from '#base/values.ts'
import type { FieldChange, HistoryEntry, ObjectImportReply, ObjectValue, RowProblem } from '#core/api/objectRecords.ts'
import type { Region } from '#locale/regions.ts'
import {
  type Author,
  type Field,
  fieldsOf,
  findRelated,
  type OwnTables,
  type Row,
  type Table,
  type Values,
} from './records.ts'
import { parseValues } from './values.ts'

/** The author, time and region of a change. The region decides how numbers and tax ids are written. */
export type WriteContext = { ownTables: OwnTables; author: Author; at: string; region: Region }
type Origin = HistoryEntry['desde']

export function describeChanges(ownTables: OwnTables, table: Table, row: Row, values: Values): FieldChange[] {
  const toDisplayValue = (field: Field, value: ObjectValue = null) =>
    field.objetivo ? (findRelated(ownTables, field, value)?.titulo ?? null) : value
  return fieldsOf(table)
    .filter(({ clave }) => clave in values && values[clave] !== (row.values[clave] ?? null))
    .map((field) => ({
      campo: field.nombre,
      antes: toDisplayValue(field, row.values[field.clave]),
      despues: toDisplayValue(field, values[field.clave]),
    }))
}

export function applyValues(
  { ownTables, author, at }: WriteContext,
  table: Table,
  row: Row,
  values: Values,
  desde: Origin,
) {
  const cambios = describeChanges(ownTables, table, row, values)
  if (cambios.length) row.history.push({ accion: 'cambio', usuario: author.name, desde, at, cambios })
  Object.assign(row.values, values)
}

/** Stores changes to protected fields until another user approves them, and returns the other changes. */
function postponeProtectedChanges({ ownTables, author, at }: WriteContext, table: Table, row: Row, values: Values) {
  const isProtected = (key: string) => table.definition.aprobacion?.campos.includes(key)
  const protectedValues = Object.entries(values).filter(
    ([key, value]) => isProtected(key) && value !== (row.values[key] ?? null),
  )
  if (protectedValues.length)
    ownTables.pending.push({ id: randomUUID(), table, row, values: Object.fromEntries(protectedValues), author, at })
  const free = Object.fromEntries(Object.entries(values).filter(([key]) => !isProtected(key)))
  return { free, reply: { id: row.id, pendiente_creado: protectedValues.length > 0 } }
}

export function changeRow(writing: WriteContext, table: Table, row: Row, values: Values) {
  const { free, reply } = postponeProtectedChanges(writing, table, row, values)
  applyValues(writing, table, row, free, 'pantalla')
  return reply
}

export function addRow(writing: WriteContext, table: Table, values: Values, desde: Origin) {
  const history = [{ accion: 'alta' as const, usuario: writing.author.name, desde, at: writing.at }]
  const row: Row = { id: randomUUID(), values: {}, removed: false, history }
  const { free, reply } = postponeProtectedChanges(writing, table, row, values)
  row.values = free
  table.rows.set(row.id, row)
  return reply
}

export function setRemoved({ author, at }: WriteContext, row: Row, removed: boolean) {
  if (row.removed === removed) return
  row.removed = removed
  row.history.push({ accion: removed ? 'baja' : 'restauracion', usuario: author.name, desde: 'pantalla', at })
}

/**
 * Assigns each column to the field with the same name, whatever its case and accents. If two columns fit, the first one
 * is used. An export adds the currency to the name: "Monto (USD)".
 */
function guessColumnMapping(table: Table, headers: unknown[]) {
  const names = headers.map((header) => foldForSearch(String(header)).replace(/ \([a-z]{3}\)$/, ''))
  const importableFields = fieldsOf(table).filter(({ oculto, formula }) => !oculto && !formula)
  return Object.fromEntries(
    names.map((name, column) => [
      column,
      importableFields.find(({ nombre }) => foldForSearch(nombre) === name && names.indexOf(name) === column)?.clave ??
        null,
    ]),
  )
}

/**
 * Imports the rows. Without `confirmar`, only checks them. Errors name the row in the file, whose first row is the
 * header.
 */
export function importRows(writing: WriteContext, table: Table, body: Record<string, unknown>): ObjectImportReply {
  const mapeo = isRecord(body.mapeo)
    ? (body.mapeo as Record<string, string | null>)
    : guessColumnMapping(table, asList(body.encabezados))
  const columns = Object.entries(mapeo).filter(([, key]) => key)
  const good: Values[] = []
  const errores: RowProblem[] = []
  for (const [index, cells] of asList(body.filas).entries()) {
    const sent = Object.fromEntries(columns.map(([column, key]) => [key, asList(cells)[Number(column)]]))
    const { values, problem } = parseValues(writing.ownTables, table, sent, writing.region)
    if (values) good.push(values)
    else errores.push({ fila: index + 2, mensaje: problem })
  }
  const reply = { mapeo, total_errores: errores.length, errores }
  if (body.confirmar !== true) return { ...reply, simulacion: true, validas: good.length }
  for (const values of good) addRow(writing, table, values, 'importacion')
  return { ...reply, simulacion: false, creadas: good.length }
}
