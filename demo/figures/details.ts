import type { TableColumn, TableRow, WidgetDetail, WidgetSource } from '#core/api/widgetRecords.ts'
import type { Scope } from '../routes/scopeOf.ts'
import { centsToUnits } from '../routes/units.ts'
import { centsOf, computeFigure, type Fact, originOf } from './facts.ts'
import { createColumns, createTable, latestFacts, toRecordRow } from './tables.ts'

/** The kinds of record whose table has its own columns. The total of such a table is the gross amount or the tax. */
const OWN_TABLES = ['facturas', 'facturacion', 'impuestos']

function amountName({ origen, metrica }: WidgetSource) {
  if (origen === 'promociones') return metrica === 'monto' ? 'Vendido' : 'Costo'
  return metrica === 'bruto' ? 'Bruto' : 'Neto'
}

function createAmountTable(scope: Scope, facts: Fact[], source: WidgetSource): WidgetDetail {
  const origin = originOf(source)
  const filas = latestFacts(scope, facts).map(
    (fact): TableRow => ({
      ...toRecordRow(scope, fact, origin),
      importe: centsToUnits(centsOf(fact, source)),
    }),
  )
  // Leave out columns with the same value in all rows: that value is the selected point or a filter.
  const differs = ({ clave }: TableColumn) => filas.length < 2 || filas.some((row) => row[clave] !== filas[0]?.[clave])
  return {
    columnas: [
      ...createColumns(['comprobante', 'Comprobante'], ['importe', amountName(source), 'monto']),
      ...createColumns(
        ['fecha', 'Fecha', 'fecha'],
        ['plataforma', 'Entidad'],
        ['comercio', 'Sucursal'],
        ['detalle', 'Detalle'],
      ).filter(differs),
    ],
    filas,
    totales: { importe: computeFigure(facts, source).valor },
    total_filas: facts.length,
  }
}

/**
 * Returns the records behind a figure as a table. The table's total is the figure, or the gross amount if the figure is
 * a count.
 */
export function createDetail(scope: Scope, facts: Fact[], requestedSource: WidgetSource = {}): WidgetDetail {
  const source = requestedSource.metrica === 'cantidad' ? { ...requestedSource, metrica: 'bruto' } : requestedSource
  const fitsOwnTable =
    OWN_TABLES.includes(originOf(source)) && (source.origen !== 'facturacion' || source.metrica === 'bruto')
  const { sin_dato } = computeFigure(facts, source)
  const missingText =
    sin_dato === 1 ? 'Un registro no informa su importe' : `${sin_dato} registros no informan su importe`
  return {
    ...(fitsOwnTable ? createTable : createAmountTable)(scope, facts, source),
    ...(sin_dato && { aviso: `${missingText}: el total suma solo los demás.` }),
  }
}
