// The card of a reconciliation run. The card opens that run, so every amount must be the run's own.
import type { Side } from '#core/api/bankAccountingRecords.ts'
import { monthOf } from '#locale/calendar.ts'
import { formatDateRange } from '#locale/formatDates.ts'
import { type Group, type OpenRun, sideCents } from '../areas/reconciliation/ledger.ts'
import type { Line } from '../areas/reconciliation/lines.ts'
import type { MovementSource } from '../company/money/records.ts'
import { sumOf } from '../company/sums.ts'
import type { DayRange } from '../routes/periods.ts'
import { within } from './periods.ts'
import { formatMoney, ranked } from './recordsForQuestion.ts'

const LISTED = 5

const CONCEPTS: Partial<Record<string, string>> = {
  payment: 'Cobros de facturas',
  settlement: 'Liquidaciones de tarjetas',
  check: 'Cheques',
  supplierPayment: 'Pagos a proveedores',
  bill: 'Servicios y gastos',
  wage: 'Sueldos y cargas sociales',
  vat: 'Pagos de IVA',
  charge: 'Impuestos y gastos bancarios',
  sweep: 'Fondo común de inversión',
} satisfies Record<MovementSource['kind'], string>

const conceptOf = ({ manual, members: [first] }: Group) =>
  manual ? 'Conciliados a mano' : (CONCEPTS[first?.source?.kind ?? ''] ?? 'Otros movimientos')

const onSide = (lines: Line[], side: Side) => lines.filter((line) => line.side === side)
const sizeOf = (lines: Line[]) => sumOf(lines, ({ cents }) => Math.abs(cents))
const largest = (lines: Line[]) =>
  lines
    .toSorted((a, b) => Math.abs(b.cents) - Math.abs(a.cents))
    .slice(0, LISTED)
    .map(({ date, text, cents }) => ({ fecha: date, principal: text, importe: formatMoney(cents) }))

function exampleSide({ members }: Group, side: Side) {
  const lines = onSide(members, side)
  return { cantidad: lines.length, importe: formatMoney(sideCents(lines, side)), movimientos: largest(lines) }
}

/** Returns the card for a whole run, or for the days that the user asked about. */
export function reconciliationCard(opened: OpenRun, asked?: DayRange) {
  const { run, groupOf } = opened
  const { entry } = run
  const [, desde = ''] = [asked?.desde ?? '', entry.desde].sort()
  const part = asked && { desde, hasta: asked.hasta }
  const isAsked = ({ date }: Line) => !part || within(part, date)
  const lines = opened.lines.filter(isAsked)
  const groups = opened.groups.filter(({ members }) => members.some(isAsked))
  const [bank, books] = [onSide(lines, 'banco'), onSide(lines, 'contabilidad')]
  const pending = (some: Line[]) => some.filter((line) => !groupOf(line))
  const counts = (some: Line[]) => ({ con_pareja: some.filter(groupOf).length, sin_pareja: pending(some).length })
  const [total, open] = [sizeOf(bank), sizeOf(pending(bank))]
  const kinds = ranked(groups, conceptOf, ({ length }) => length)
  const tarjeta = {
    titulo: 'Conciliación bancaria',
    periodo: { texto: part ? formatDateRange(part.desde, part.hasta) : entry.nombre },
    nombre_a: entry.nombre_asociacion,
    rol_a: 'Extracto',
    nombre_b: entry.origen_empresa,
    rol_b: 'Contable',
    propuestos: groups.some(({ confirmed }) => !confirmed),
    coincidencias: groups.length,
    a: {
      total: bank.length,
      ...counts(bank),
      pct_importe: Math.floor((100 * (total - open)) / (total || 1)),
      importe_con_pareja: formatMoney(total - open),
      importe_total: formatMoney(total),
      importe_falta: formatMoney(open),
    },
    b: { total: books.length, ...counts(books) },
    sin_pareja: { a: largest(pending(bank)), b: largest(pending(books)) },
    tipos: kinds.map(({ key, members }) => ({ texto: key, cantidad: members.length })),
    ejemplos: kinds
      .slice(0, 3)
      .flatMap(({ key, members: [first] }) =>
        first ? { motivo: key, a: exampleSide(first, 'banco'), b: exampleSide(first, 'contabilidad') } : [],
      ),
    por_mes: [...Map.groupBy(bank, ({ date }) => monthOf(date))].map(([mes, members]) => ({ mes, ...counts(members) })),
  }
  return { card: 'conciliacion', tarjeta, corrida: entry.id }
}
