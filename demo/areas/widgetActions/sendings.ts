import { asNumber, asText } from '#base/values.ts'
import type { WidgetSendResult } from '#core/api/boardRecords.ts'
import type { DocumentDestination } from '#core/api/documentRecords.ts'
import type { TableRow } from '#core/api/widgetRecords.ts'
import { type Demo, stateOf } from '../../demo.ts'

/**
 * The rows that a destination has received, by record and not by widget. A row that two tables show is sent only once.
 */
const receivedBy = stateOf((_: DocumentDestination) => new Set<string>())
const keyOf = ({ entidad, ext_id }: TableRow) => `${entidad}/${ext_id}`

function checkRow(row: TableRow, today: string): [estado: string, detalle: string] {
  const amount = asNumber(row.neto)
  if (amount === undefined) return ['error', 'Falta el importe.']
  if (!row.comprobante) return ['error', 'No tiene número de comprobante.']
  if (amount <= 0) return ['omitido', 'El importe no es positivo, así que no hay nada para registrar.']
  if (asText(row.fecha) >= today) return ['omitido', 'Todavía puede cambiar. Se envía cuando termine ese día.']
  return ['listo', '']
}

/** Sends the rows. Only a simulation, unless the user has confirmed it and the destination accepts real data. */
export function sendRows(demo: Demo, rows: TableRow[], to: DocumentDestination, confirmed: boolean): WidgetSendResult {
  const received = receivedBy(to, demo)
  const simulado = !(confirmed && to.envio_real)
  const judged = rows
    .filter((row) => !received.has(keyOf(row)))
    .map((row) => {
      const [estado, detalle] = checkRow(row, demo.today())
      return { key: keyOf(row), documento: asText(row.comprobante) || asText(row.ext_id), estado, detalle }
    })
  const having = (state: string) => judged.filter(({ estado }) => estado === state)
  const [ready, skipped, faulty] = [having('listo'), having('omitido'), having('error')]
  if (!simulado) for (const { key } of ready) received.add(key)
  return {
    simulado,
    listos: simulado ? ready.length : 0,
    enviados: simulado ? 0 : ready.length,
    ya_enviados: rows.length - judged.length,
    omitidos: skipped.length,
    errores: faulty.length,
    // Only the other system could recognize duplicates.
    duplicados: 0,
    envio_real_habilitado: to.envio_real,
    detalle: [...faulty, ...skipped].map(({ key: _, ...line }) => line),
  }
}
