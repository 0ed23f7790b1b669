// The chat card of a reconciliation. Since the card opens that reconciliation, both must show the same amounts.
import type { Side } from '#core/api/bankAccountingRecords.ts'
import { monthOf } from '#locale/calendar.ts'
import { formatDateRange } from '#locale/formatDates.ts'
import type { Line } from '../areas/reconciliation/lines.ts'
import { type Group, type OpenRun, sumSideCents } from '../areas/reconciliation/openRun.ts'
import type { MovementSource } from '../company/money/records.ts'
import { sumOf } from '../company/sums.ts'
import type { DayRange } from '../routes/periods.ts'
import { isDayWithin } from './periods.ts'
import { formatMoney, groupAndSortBySum } from './recordsForQuestion.ts'

/**
 * Caps each list of lines on the card. The counts and totals beside a list still cover all its
 * lines, so a list can be shorter than its count.
 */
const LISTED = 5

/**
 * The `satisfies` clause makes the compiler demand a name for each kind of source. The looser
 * declared type lets `getMatchGroupName` look up any string and get undefined for an unknown one.
 */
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

/**
 * A manual match keeps its own name whatever its lines are. Otherwise the first member alone
 * decides, and a group whose first line has no source falls under "Otros movimientos".
 */
const getMatchGroupName = ({ manual, members: [first] }: Group) =>
  manual ? 'Conciliados a mano' : (CONCEPTS[first?.source?.kind ?? ''] ?? 'Otros movimientos')

const filterLinesBySide = (lines: Line[], side: Side) => lines.filter((line) => line.side === side)
/**
 * Adds sizes without signs, so that money in and money out do not cancel: 100 and -40 give 140,
 * not 60.
 */
const sumAbsoluteCents = (lines: Line[]) => sumOf(lines, ({ cents }) => Math.abs(cents))
/**
 * Ranks by size without sign, but shows each amount with its sign. `toSorted` leaves the caller's
 * array in its order.
 */
const listLargestLines = (lines: Line[]) =>
  lines
    .toSorted((a, b) => Math.abs(b.cents) - Math.abs(a.cents))
    .slice(0, LISTED)
    .map(({ date, text, cents }) => ({ fecha: date, principal: text, importe: formatMoney(cents) }))

/**
 * A group may have no line on one side. That side then has a count of 0 and an empty list.
 */
function summarizeSide({ members }: Group, side: Side) {
  const lines = filterLinesBySide(members, side)
  return {
    cantidad: lines.length,
    importe: formatMoney(sumSideCents(lines, side)),
    movimientos: listLargestLines(lines),
  }
}

/** Returns the card for a whole reconciliation, or only for the requested days. */
export function createReconciliationCard(opened: OpenRun, requestedDays?: DayRange) {
  const { run, groupOf } = opened
  const { entry } = run
  // Sorting two day strings and taking the second gives the later one, so the range never starts
  // before the reconciliation does. If days 1 to 20 are requested and the reconciliation starts on
  // day 5, the range is 5 to 20.
  const [, desde = ''] = [requestedDays?.desde ?? '', entry.desde].sort()
  // Stays undefined without requested days. Then `isRequested` accepts every line, and the card
  // shows the name of the reconciliation as its period.
  const part = requestedDays && { desde, hasta: requestedDays.hasta }
  const isRequested = ({ date }: Line) => !part || isDayWithin(part, date)
  const lines = opened.lines.filter(isRequested)
  // One member within the days is enough to keep a group. Its examples then show all its members,
  // including those outside the days.
  const groups = opened.groups.filter(({ members }) => members.some(isRequested))
  const [bank, books] = [filterLinesBySide(lines, 'banco'), filterLinesBySide(lines, 'contabilidad')]
  const withoutMatch = (some: Line[]) => some.filter((line) => !groupOf(line))
  const countMatches = (some: Line[]) => ({
    con_pareja: some.filter(groupOf).length,
    sin_pareja: withoutMatch(some).length,
  })
  // Both sums are in cents and cover the bank side only. The percentage below is rounded down, so
  // a small open amount does not show as 100: with 20000 in total and 50 open, 99.75 becomes 99.
  // Without bank lines, the divisor 1 prevents a division by zero and the result is 0.
  const [total, open] = [sumAbsoluteCents(bank), sumAbsoluteCents(withoutMatch(bank))]
  // The measure is the number of groups of a kind, not their money.
  const kinds = groupAndSortBySum(groups, getMatchGroupName, ({ length }) => length)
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
      ...countMatches(bank),
      pct_importe: Math.floor((100 * (total - open)) / (total || 1)),
      importe_con_pareja: formatMoney(total - open),
      importe_total: formatMoney(total),
      importe_falta: formatMoney(open),
    },
    b: { total: books.length, ...countMatches(books) },
    sin_pareja: { a: listLargestLines(withoutMatch(bank)), b: listLargestLines(withoutMatch(books)) },
    tipos: kinds.map(({ key, members }) => ({ texto: key, cantidad: members.length })),
    ejemplos: kinds
      .slice(0, 3)
      .flatMap(({ key, members: [first] }) =>
        first ? { motivo: key, a: summarizeSide(first, 'banco'), b: summarizeSide(first, 'contabilidad') } : [],
      ),
    por_mes: [...Map.groupBy(bank, ({ date }) => monthOf(date))].map(([mes, members]) => ({
      mes,
      ...countMatches(members),
    })),
  }
  return { card: 'conciliacion', tarjeta, corrida: entry.id }
}
