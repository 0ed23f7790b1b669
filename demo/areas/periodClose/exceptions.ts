import type { Side } from '#core/api/bankAccountingRecords.ts'
import type {
  AgingBucket,
  ControlCenterData,
  ExceptionState,
  ReconciliationException,
  RootCause,
} from '#core/api/periodCloseRecords.ts'
import { daysBetween } from '#locale/calendar.ts'
import type { Organization } from '../../accounts.ts'
import type { Entry } from '../../company/journal/records.ts'
import { CHARGES } from '../../company/money/concepts.ts'
import { sumOf } from '../../company/sums.ts'
import { rejectRequest, statePerOwner } from '../../demo.ts'
import { type Line, lineKey } from '../reconciliation/lines.ts'
import type { OpenRun } from '../reconciliation/openRun.ts'

/** The highest age in days of each bucket. */
const BUCKETS: Array<[AgingBucket, number]> = [
  ['0_3', 3],
  ['4_15', 15],
  ['16_30', 30],
  ['mas_30', Number.POSITIVE_INFINITY],
]

export const CAUSES: RootCause[] = [
  'en_transito',
  'comision_bancaria',
  'impuesto_retencion',
  'cheque_pendiente',
  'posible_duplicado',
  'diferencia_importe',
  'sin_clasificar',
]
export const STATES: ExceptionState[] = ['abierta', 'en_analisis', 'en_transito', 'ajustada', 'resuelta']

/**
 * The adjusting entries by the key of the adjusted line. All runs share them, so that a line that was carried over to a
 * later run is not adjusted twice.
 */
const adjustmentsByLine = statePerOwner((_: Organization) => new Map<string, Entry>())
export const adjustmentsFor = ({ scope }: OpenRun) => adjustmentsByLine(scope.session.organization, scope.demo)

export const isLineOfEntry = (entry: Entry, { side, id }: Line) =>
  side === 'contabilidad' && id.startsWith(`${entry.id}-`)

function guessCause({ source }: Line): RootCause {
  if (source?.kind === 'check') return 'cheque_pendiente'
  if (source?.kind === 'settlement') return 'en_transito'
  if (source?.kind !== 'charge') return 'sin_clasificar'
  return CHARGES[source.code].group === 'comision' ? 'comision_bancaria' : 'impuesto_retencion'
}

/** Returns the lines without a match and the adjusted lines, but not the lines of the adjusting entries. */
function findExceptionLines(open: OpenRun) {
  const adjusted = adjustmentsFor(open)
  const entries = [...adjusted.values()].filter(({ state }) => state === 'contabilizado')
  return open.lines.filter(
    (line) =>
      (!open.groupOf(line) || adjusted.has(lineKey(line))) && !entries.some((entry) => isLineOfEntry(entry, line)),
  )
}

/** Returns the exceptions with their lines, oldest first. */
export function exceptionsOf(open: OpenRun) {
  const { classified, carried } = open.ledger.close
  return findExceptionLines(open).map((line) => {
    const key = lineKey(line)
    const age = Math.max(0, daysBetween(line.date, open.scope.today))
    const entry = adjustmentsFor(open).get(key)
    const posted = entry?.state === 'contabilizado' ? entry : undefined
    const item: ReconciliationException = {
      lado: line.side,
      rowId: line.id,
      fecha: line.date,
      concepto: line.text,
      referencia: line.reference ?? '',
      importeCentavos: line.cents,
      bucket: BUCKETS.find(([, oldest]) => age <= oldest)?.[0] ?? 'mas_30',
      diasAntiguedad: age,
      causa: classified.get(key)?.causa ?? guessCause(line),
      estado: classified.get(key)?.estado ?? (posted ? 'ajustada' : 'abierta'),
      nota: entry && `Asiento ${entry.number}${posted ? '' : ', anulado'}`,
      arrastradaDe: carried.get(key)?.period,
      ledgerEntryId: posted?.id,
    }
    return { line, item }
  })
}

export const findException = (open: OpenRun, { lado, rowId }: Record<string, unknown>) =>
  exceptionsOf(open).find(({ item }) => item.lado === lado && item.rowId === rowId) ??
  rejectRequest(404, 'Esa partida ya no está abierta. Actualizá la vista.')

export const isOpen = ({ estado }: ReconciliationException) => estado !== 'resuelta' && estado !== 'ajustada'

export function sumUnresolvedCents(open: OpenRun): Record<Side, number> {
  const items = exceptionsOf(open)
    .map(({ item }) => item)
    .filter(isOpen)
  const ofSide = (side: Side) => sumOf(items, (item) => (item.lado === side ? item.importeCentavos : 0))
  return { banco: ofSide('banco'), contabilidad: ofSide('contabilidad') }
}

const sumAbsoluteAmounts = (items: ReconciliationException[]) => sumOf(items, (item) => Math.abs(item.importeCentavos))

export function controlCenterView(open: OpenRun): ControlCenterData {
  const { certification, trail } = open.ledger.close
  const items = exceptionsOf(open).map(({ item }) => item)
  const unsettled = items.filter(isOpen)
  return {
    items,
    aging: BUCKETS.map(([bucket]) => {
      const aged = items.filter((item) => item.bucket === bucket)
      return { bucket, cantidad: aged.length, importeAbsCentavos: sumAbsoluteAmounts(aged) }
    }),
    porCausa: CAUSES.map((causa) => ({ causa, cantidad: items.filter((item) => item.causa === causa).length })).filter(
      ({ cantidad }) => cantidad,
    ),
    certificacion: certification,
    totalAbiertas: unsettled.length,
    importeAbiertoAbsCentavos: sumAbsoluteAmounts(unsettled),
    totalResueltas: items.length - unsettled.length,
    auditoria: trail.toReversed(),
  }
}
