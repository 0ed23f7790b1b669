import { hasPermission } from '#core/access.ts'
import type { RecordRow, TableColumn, TablePayload, TableRow, WidgetSource } from '#core/api/widgetRecords.ts'
import { daysBetween } from '#locale/calendar.ts'
import type { Bill } from '../company/trade/transactions.ts'
import type { Scope } from '../routes/scopeOf.ts'
import { centsToUnits } from '../routes/units.ts'
import { computeFigure, type Fact, originOf } from './facts.ts'

const MAX_ROWS = 500

export function dueState({ due, open }: Pick<Fact, 'due' | 'open'>, today: string) {
  if (open === 0) return 'pagada'
  if (!due) return null
  const left = daysBetween(today, due)
  if (left <= 0) return left ? 'vencida' : 'hoy'
  return left <= 7 ? 'semana' : 'futura'
}

export const createColumns = (...specs: Array<[string, string, string?]>): TableColumn[] =>
  specs.map(([clave, titulo, tipo = 'texto']) => ({ clave, titulo, tipo }))

/** Returns the fields for the paid mark of a bill. Without `_ref`, the user cannot change the mark. */
function paidMarkFields({ session }: Scope, { id, provider, markedAsPaid, bankedOn }: Bill): TableRow {
  const mayMark = hasPermission(session.user.access, 'editar_datos')
  const _ref = mayMark ? { plataforma: provider.id, entidad: 'facturas', ext_id: id } : undefined
  return { _ref, _marca: markedAsPaid ? 'pagada' : null, _conciliada: bankedOn !== null }
}

export function latestFacts(scope: Scope, facts: Fact[], maxRows = MAX_ROWS): Fact[] {
  const dayOf = ({ record }: Fact) => scope.dayOf(record) ?? ''
  return facts.toSorted((a, b) => dayOf(b).localeCompare(dayOf(a))).slice(0, maxRows)
}

export const toRecordRow = (scope: Scope, fact: Fact, origin: string): RecordRow => ({
  fecha: scope.dayOf(fact.record) ?? '',
  plataforma: fact.platform?.name ?? '',
  entidad: origin,
  ext_id: fact.record.id,
  comprobante: fact.number,
  comercio: fact.store?.name,
  detalle: fact.subject,
  bruto: centsToUnits(fact.bruto),
  neto: centsToUnits(fact.neto),
})

/**
 * Returns the most recent facts as a table, or all facts for an export. Taxes, invoices and bills have their own
 * columns. All other records share the same columns.
 */
export function createTable(scope: Scope, facts: Fact[], source: WidgetSource = {}): TablePayload {
  const origin = originOf(source)
  const recent = latestFacts(scope, facts, source.todas_las_filas ? facts.length : MAX_ROWS)
  const toRow = (fact: Fact) => toRecordRow(scope, fact, origin)
  const total_filas = facts.length

  if (origin === 'impuestos') {
    return {
      columnas: createColumns(
        ['fecha', 'Fecha', 'fecha'],
        ['plataforma', 'Entidad'],
        ['comprobante', 'Liquidación'],
        ['detalle', 'Concepto'],
        ['importe', 'Importe', 'monto'],
      ),
      filas: recent.map((fact) => ({ ...toRow(fact), importe: centsToUnits(fact.costo) })),
      totales: { importe: computeFigure(facts, { origen: origin }).valor },
      total_filas,
    }
  }
  if (origin !== 'facturas' && origin !== 'facturacion') return { filas: recent.map(toRow), total_filas }

  const areBills = origin === 'facturas'
  return {
    columnas: createColumns(
      areBills ? ['plataforma', 'Proveedor'] : ['detalle', 'Cliente'],
      ['bruto', 'Total', 'monto'],
      ['estado', 'Estado', 'estado'],
      ['vencimiento', 'Vence', 'fecha'],
      ['comprobante', 'Comprobante'],
      ['comercio', 'Sucursal'],
    ),
    filas: recent.map((fact) => ({
      ...toRow(fact),
      vencimiento: fact.due,
      estado: dueState(fact, scope.today),
      ...(areBills && paidMarkFields(scope, fact.record as Bill)),
    })),
    totales: { bruto: computeFigure(facts, { metrica: 'bruto' }).valor },
    total_filas,
  }
}
