import { asNumber, asText } from '#base/values.ts'
import type { WidgetSendResult } from '#core/api/boardRecords.ts'
import type { DocumentDestination } from '#core/api/documentRecords.ts'
import type { TableRow } from '#core/api/widgetRecords.ts'
import { type Demo, statePerOwner } from '../../demo.ts'

/**
 * The keys of the rows that a destination has received. They identify the record and not the widget, so a row that two
 * tables show is sent only once.
 */
const receivedRowKeysOf = statePerOwner((_: DocumentDestination) => new Set<string>())
const rowKey = ({ entidad, ext_id }: TableRow) => `${entidad}/${ext_id}`

function validateRowToSend(row: TableRow, today: string): [estado: string, detalle: string] {
  const amount = asNumber(row.neto)
  if (amount === undefined) return ['error', 'Falta el importe.']
  if (!row.comprobante) return ['error', 'No tiene número de comprobante.']
  if (amount <= 0) return ['omitido', 'El importe no es positivo, así que no hay nada para registrar.']
  if (asText(row.fecha) >= today) return ['omitido', 'Todavía puede cambiar. Se envía cuando termine ese día.']
  return ['listo', '']
}

/** Sends the rows. Only simulates it, unless the user has confirmed and the destination accepts real data. */
export function sendRows(demo: Demo, rows: TableRow[], to: DocumentDestination, confirmed: boolean): WidgetSendResult {
  const received = receivedRowKeysOf(to, demo)
  const simulado = !(confirmed && to.envio_real)
  const checkedRows = rows
    .filter((row) => !received.has(rowKey(row)))
    .map((row) => {
      const [estado, detalle] = validateRowToSend(row, demo.today())
      return { key: rowKey(row), documento: asText(row.comprobante) || asText(row.ext_id), estado, detalle }
    })
  const having = (state: string) => checkedRows.filter(({ estado }) => estado === state)
  const [ready, skipped, faulty] = [having('listo'), having('omitido'), having('error')]
  if (!simulado) for (const { key } of ready) received.add(key)
  return {
    simulado,
    listos: simulado ? ready.length : 0,
    enviados: simulado ? 0 : ready.length,
    ya_enviados: rows.length - checkedRows.length,
    omitidos: skipped.length,
    errores: faulty.length,
    // Only the other system could recognize duplicates.
    duplicados: 0,
    envio_real_habilitado: to.envio_real,
    detalle: [...faulty, ...skipped].map(({ key: _, ...line }) => line),
  }
}
