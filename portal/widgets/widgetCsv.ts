import { asList, asRecord } from '#base/values.ts'
import type { WidgetPayload, WidgetPoint, WidgetSource } from '#core/api/widgetRecords.ts'
import { type CsvCell, formatCsv } from '#locale/csv.ts'
import { visualizationColumns } from './designed/visualizationColumns.ts'
import { dueStateInSpanish } from './dueStates.tsx'
import { hasSeveralCurrencies, withCurrencyOfPoint } from './valueFormats.ts'

/** The columns of a table: for each header, a function that returns the value of a row. */
type ColumnValues<Row> = Record<string, (row: Row, index: number) => unknown>

const buildCsvTable = <Row>(rows: Row[], cells: ColumnValues<Row>): unknown[][] => [
  Object.keys(cells),
  ...rows.map((row, index) => Object.values(cells).map((cell) => cell(row, index))),
]

const TIMELINE: ColumnValues<Record<string, unknown>> = {
  Comprobante: (item) => item.numero,
  Cliente: (item) => item.etiqueta,
  Plataforma: (item) => item.plataforma,
  Inicio: (item) => item.inicio,
  Vencimiento: (item) => item.fin,
  Días: (item) => item.dias,
  Importe: (item) => item.importe,
  Estado: (item) => dueStateInSpanish(item.estado),
}

const AMOUNTS: ColumnValues<WidgetPoint> = { Concepto: (point) => point.clave, Importe: (point) => point.valor }

const TAXES_WITH_BASIS: ColumnValues<WidgetPoint> = {
  ...AMOUNTS,
  Moneda: (line) => line.moneda,
  'Se aplica sobre': (line) => line.sobre_que,
  'Base del impuesto': (line) => line.base_impuesto,
  'Tasa sobre la base (%)': (line) => line.tasa_sobre_base,
  'Alícuota informada (%)': (line) => line.alicuota_informada,
  'Bruto relacionado': (line) => line.bruto,
  'Impacto sobre el bruto (%)': (line) => line.porcentaje_bruto,
  Observaciones: (line) => line.avisos?.join(' · '),
}

const TAXES_ON_GROSS: ColumnValues<WidgetPoint> = {
  ...AMOUNTS,
  'Bruto relacionado': (line) => line.bruto,
  '% sobre el bruto': (line) => line.porcentaje_bruto,
  Moneda: (line) => line.moneda,
}

/** Whether the points are taxes and fees, which have a percentage of the gross amount. */
export const areTaxLines = (points: WidgetPoint[]) => points.some((point) => point.porcentaje_bruto !== undefined)

/** Returns a header row, which is in Spanish for every user, and rows with unformatted values. */
export function widgetCsvTable(payload: WidgetPayload, source?: WidgetSource): unknown[][] {
  const { claves, series, pasos, comparacion } = payload
  const points = payload.puntos ?? []
  if (payload.cronograma) return buildCsvTable(asList(asRecord(payload.cronograma).items).map(asRecord), TIMELINE)
  if (payload.visualizacion) {
    const rows = asList(payload.visualizacion.filas).map(asRecord)
    const columns = visualizationColumns(source?.visualizacion, rows)
    return [columns.map(({ title }) => title), ...rows.map((row) => columns.map(({ key }) => row[key]))]
  }
  if (claves && series) {
    const rows = claves.map((key, index) => [key, ...series.map(({ valores }) => valores[index])])
    return [['Período', ...series.map(({ nombre }) => nombre)], ...rows]
  }
  if (pasos) {
    const [gross, net] = [payload.bruto ?? null, payload.neto ?? null]
    return buildCsvTable([{ clave: 'Bruto', valor: gross }, ...pasos, { clave: 'Neto', valor: net }], AMOUNTS)
  }
  if (points.some((point) => point.sobre_que)) return buildCsvTable(points, TAXES_WITH_BASIS)
  if (areTaxLines(points)) return buildCsvTable(points, TAXES_ON_GROSS)
  return buildCsvTable(points, {
    'Período o categoría': (point) => point.clave,
    Valor: (point) => point.valor,
    ...(comparacion && { 'Período anterior': (_, index) => comparacion.valores[index] }),
    ...(hasSeveralCurrencies(points, source) && {
      Moneda: (point) => withCurrencyOfPoint(point, source).moneda ?? 'ARS',
    }),
  })
}

/**
 * Puts an apostrophe before text that starts with a sign, such as "-5", so that a spreadsheet does not convert it to a
 * number.
 */
const toCsvCell = (value: unknown): CsvCell =>
  value == null || typeof value === 'number' ? value : String(value).replace(/^\s*[+-]/, "'$&")

export const widgetCsv = (payload: WidgetPayload, source?: WidgetSource) =>
  formatCsv(
    widgetCsvTable(payload, source).map((row) => row.map(toCsvCell)),
    'commaQuoted',
  )

export const csvFileName = (title: string) => `${(title || 'datos').replace(/[<>:"/\\|?*]/g, '-')}.csv`
