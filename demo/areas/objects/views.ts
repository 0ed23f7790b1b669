/*
 * Turns stored rows into what the client gets: a page of a table, a board by stage, and the
 * records related to one row. filterRows picks the rows and rowView shapes them, so formulas,
 * relation titles and pending counts come out alike in all three. Nothing here changes the stored
 * rows; formulas are computed on each read. Counts and totals are taken over the full selection,
 * not over the rows left after cutting it to a page or a maximum.
 */
import { asList, asRecord } from '#base/values.ts'
import { hasPermission } from '#core/access.ts'
import type { DataObject, ObjectBoard, ObjectRow, ObjectRows, RelatedRows } from '#core/api/objectRecords.ts'
import { companyOf } from '../../company/company.ts'
import { extractDigits } from '../../company/identifiers.ts'
import { sumOf } from '../../company/sums.ts'
import { computeFigure, findFacts } from '../../figures/facts.ts'
import { type Filters, pageOf } from '../../routes/pageOf.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { centsToUnits } from '../../routes/units.ts'
import { type Field, fieldsOf, findRelated, type OwnTables, type Row, type Table } from './records.ts'

const MAX_RELATED_ROWS = 5
const MAX_CARDS = 30

/**
 * Drops the two entries that clients do not get; a formula is a function, which JSON cannot carry.
 */
export const publicDefinition = (table: Table): DataObject => ({
  ...table.definition,
  campos: fieldsOf(table).map(({ formula: _formula, totalled: _totalled, ...field }) => field),
})

function rowView(ownTables: OwnTables, table: Table, row: Row): ObjectRow {
  const { id, values, removed, history } = row
  const fields = fieldsOf(table)
  // Pairs the id stored in each relation field with the title and state of its row, so a client
  // can show a name. Empty relations give no pair.
  const related = fields.flatMap((field) => {
    const target = field.objetivo && findRelated(ownTables, field, values[field.clave])
    return target ? [[values[field.clave], target]] : []
  })
  // Pending changes are matched by object identity and the origin is read from the first history
  // entry, so neither the row object nor that entry may be replaced.
  return {
    id,
    valores: Object.fromEntries(
      fields.map(({ clave, formula }) => [clave, formula ? formula(values) : (values[clave] ?? null)]),
    ),
    relaciones: Object.fromEntries(related),
    pendientes: ownTables.pending.filter((change) => change.row === row).length,
    dada_de_baja: removed,
    origen: history[0]?.desde === 'importacion' ? 'importado' : 'manual',
    actualizado: history.at(-1)?.at,
  }
}

/** Returns the rows, newest first. */
function filterRows({ rows }: Table, filter?: unknown, removed = false) {
  // Every condition must hold, by strict equality: a `valor` of '5' does not match a stored 5.
  const conditions = asList(filter).map(asRecord)
  const passes = ({ values }: Row) => conditions.every(({ campo, valor }) => values[String(campo)] === valor)
  // The flag selects either current or removed rows, never both. Filtering yields a new array, so
  // reversing it leaves the stored order alone.
  return [...rows.values()].filter((row) => row.removed === removed && passes(row)).reverse()
}

/** Adds in thousandths, to avoid rounding errors. */
const sumRowField = (rows: Row[], key: string) =>
  sumOf(rows, ({ values }) => Math.round(Number(values[key] ?? 0) * 1000)) / 1000

export function rowsView(ownTables: OwnTables, table: Table, query: Filters, filter?: unknown): ObjectRows {
  // Formula fields have no stored value, so they are left out of search, sorting and totals.
  const fields = fieldsOf(table).filter(({ formula }) => !formula)
  // Gives the value to search and sort by: a relation counts by the title of its row, not its id,
  // and a yes or no becomes 1 or 0.
  function toPlainValue(field: Field, { values }: Row) {
    const value = values[field.clave]
    if (field.objetivo) return findRelated(ownTables, field, value)?.titulo
    return typeof value === 'boolean' ? Number(value) : value
  }
  // `matching` has the rows of all pages, so the totals below do not change from page to page.
  const { rows, total, matching } = pageOf(filterRows(table, filter, query.bajas === '1'), query, {
    search: (row) => fields.map((field) => toPlainValue(field, row)),
    sorts: Object.fromEntries(fields.map((field) => [field.clave, (row: Row) => toPlainValue(field, row)])),
    size: 25,
  })
  return {
    objeto: publicDefinition(table),
    filas: rows.map((row) => rowView(ownTables, table, row)),
    total,
    totales: Object.fromEntries(
      fields.filter(({ totalled }) => totalled).map(({ clave }) => [clave, sumRowField(matching, clave)]),
    ),
  }
}

export function boardView(ownTables: OwnTables, table: Table, layout: Omit<ObjectBoard, 'etapas'>): ObjectBoard {
  const { por, monto } = layout
  // A missing value and a stored null share the null group.
  const byStage = Map.groupBy(filterRows(table), ({ values }) => values[por] ?? null)
  const stages = fieldsOf(table).find(({ clave }) => clave === por)?.opciones ?? []
  // Stages keep the order of the definition and appear even when empty; the null column is added
  // only if some row has no stage.
  const etapas = [...stages, ...(byStage.has(null) ? [null] : [])].map((etapa) => {
    const rows = byStage.get(etapa) ?? []
    const filas = rows.slice(0, MAX_CARDS).map((row) => rowView(ownTables, table, row))
    // Counts and adds up all rows of the stage, though at most 30 are sent as cards.
    return { etapa, cantidad: rows.length, total: monto ? sumRowField(rows, monto) : null, filas }
  })
  return { ...layout, etapas }
}

/** Returns the peso invoices of the customer whose tax id is in the row, if the user may see invoices. */
function invoicesOf(scope: Scope, row: Row, { clave }: Field): RelatedRows['datos'] {
  if (!hasPermission(scope.session.user.access, 'ver_facturacion')) return []
  const { customers } = companyOf(scope.session.organization, scope.demo).trade
  // Compares digits only, so punctuation makes no difference. Customers without a tax id are
  // skipped, as they could otherwise match a row whose tax id is empty: neither has digits.
  const customer = customers.find(
    ({ taxId }) => taxId && extractDigits(taxId) === extractDigits(String(row.values[clave])),
  )
  // Invoices are linked to the customer by name. With no customer found the list is empty, and the
  // entry is still returned with a total of 0.
  const invoices = findFacts(scope.withPeriod(null), { origen: 'facturacion' }).filter(
    ({ subject }) => customer && subject === customer.name,
  )
  // Takes the last five and turns them round; the total and net amount below still cover all of
  // them.
  const filas = invoices
    .slice(-MAX_RELATED_ROWS)
    .reverse()
    .map(({ record, number, neto }) => ({
      fecha: record.date,
      plataforma: 'arca',
      comprobante: number,
      neto: centsToUnits(neto),
    }))
  return [
    {
      entidad: 'facturacion',
      campo: clave,
      nombre: 'Facturas en pesos',
      total: invoices.length,
      neto: computeFigure(invoices).valor,
      filas,
    },
  ]
}

export function relatedRowsView(scope: Scope, ownTables: OwnTables, table: Table, row: Row): RelatedRows {
  // Looks through the organization's tables, this one included, for relation fields that point
  // here. A table with two such fields gives two entries.
  const desde = ownTables.tables.flatMap((other) =>
    fieldsOf(other)
      .filter(({ objetivo }) => objetivo === table.definition.clave)
      .map(({ clave }) => {
        // Removed rows do not count as referring, because filterRows leaves them out by default.
        const rows = filterRows(other, [{ campo: clave, valor: row.id }])
        const filas = rows.slice(0, MAX_RELATED_ROWS).map((referringRow) => rowView(ownTables, other, referringRow))
        return { objeto: publicDefinition(other), campo: clave, total: rows.length, filas }
      }),
  )
  // Relations that no row uses are left out, and each tax id field adds its own invoices.
  return {
    desde: desde.filter(({ total }) => total),
    datos: fieldsOf(table).flatMap((field) => (field.tipo === 'cuit' ? invoicesOf(scope, row, field) : [])),
  }
}
