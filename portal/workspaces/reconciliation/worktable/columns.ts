/*
 * Defines the columns of the worktable and turns their values into text. The column type and the
 * column list both derive from the keys of the default widths, so a new column starts there. Text
 * is made in two ways: `cellText` formats a field of a movement, and `labelForFilterValue`
 * translates a value that the server offers as a filter. Both use the same state labels, so a
 * state reads the same in a cell and in a filter.
 */
import type { ReconciliationMovement } from '#core/api/bankAccountingRecords.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatMoney, MISSING } from '#locale/formatNumbers.ts'
import { formatCredit, formatDebit, formatMovementAmount, type SideLabels } from '../movements.ts'
import type { MovementsView } from '../queries.ts'
import type { Texts } from '../useReconciliationTexts.ts'

/** The default widths in pixels, in the order in which the column menu lists hidden columns. */
export const WORKTABLE_DEFAULT_WIDTHS = {
  fecha: 108,
  concepto: 320,
  referencia: 150,
  asiento: 115,
  cuenta: 160,
  moneda: 88,
  origen: 145,
  credito: 152,
  debito: 152,
  saldo: 152,
  estado: 120,
}

/** The widths at which a date, an amount of millions and a state are still completely visible. */
export const WORKTABLE_MIN_WIDTHS = {
  fecha: 94,
  concepto: 180,
  referencia: 96,
  asiento: 84,
  cuenta: 96,
  moneda: 80,
  origen: 96,
  credito: 130,
  debito: 130,
  saldo: 130,
  estado: 104,
}

export type WorktableColumn = keyof typeof WORKTABLE_DEFAULT_WIDTHS

/**
 * `Object.keys` keeps the order of the object above, but is typed as `string[]`, hence the cast.
 */
export const WORKTABLE_COLUMNS = Object.keys(WORKTABLE_DEFAULT_WIDTHS) as WorktableColumn[]

/**
 * The default columns of each view, in display order. The ledger view puts debit before credit,
 * the other two the reverse. `referencia`, `cuenta`, `moneda` and `saldo` are in none of them.
 */
export const WORKTABLE_VIEW_COLUMNS: Record<MovementsView, WorktableColumn[]> = {
  banco: ['fecha', 'concepto', 'credito', 'debito', 'estado'],
  contabilidad: ['fecha', 'asiento', 'concepto', 'debito', 'credito', 'estado'],
  pendientes: ['fecha', 'origen', 'concepto', 'credito', 'debito'],
}

/**
 * Accepts any value, because stored settings may contain names that are not columns.
 */
export const isWorktableColumn = (value: unknown): value is WorktableColumn =>
  WORKTABLE_COLUMNS.some((column) => column === value)

export const isMoneyColumn = (column: WorktableColumn) =>
  column === 'credito' || column === 'debito' || column === 'saldo'

export const columnLabels = (t: Texts): Record<WorktableColumn, string> => ({
  fecha: t.pair('Fecha', 'Date'),
  concepto: t.pair('Descripción', 'Description'),
  referencia: t.pair('Comprobante', 'Document'),
  asiento: t.pair('Asiento', 'Ledger entry'),
  cuenta: t.pair('Cuenta', 'Account'),
  moneda: t.pair('Moneda', 'Currency'),
  origen: t.pair('Origen', 'Source'),
  credito: t.pair('Crédito', 'Credit'),
  debito: t.pair('Débito', 'Debit'),
  saldo: t.pair('Saldo', 'Balance'),
  estado: t.pair('Estado', 'Status'),
})

const stateLabels = (t: Texts) => ({
  pendiente: t.pair('Pendiente', 'Pending'),
  propuesto: t.pair('Por revisar', 'To review'),
  confirmado: t.pair('Conciliado', 'Reconciled'),
})

export function cellText(row: ReconciliationMovement, column: WorktableColumn, labels: SideLabels, t: Texts): string {
  switch (column) {
    case 'fecha':
      return formatDate(row.fecha)
    case 'origen':
      return labels[row.lado]
    case 'credito':
      return formatCredit(row)
    case 'debito':
      return formatDebit(row)
    case 'saldo':
      // The balance is multiplied to hundredths, so 12.5 is passed on as 1250. Only `null` counts
      // as missing; a balance of 0 is shown as an amount.
      return row.saldo === null ? MISSING : formatMovementAmount(row.saldo * 100, row)
    case 'estado':
      return stateLabels(t)[row.estado]
    default:
      // `||` replaces empty text as well as null.
      return String(row[column] || MISSING)
  }
}

/** Returns a filter value as readable text. The server's values for sides and states mix two languages. */
export function labelForFilterValue(
  value: string,
  column: WorktableColumn,
  labels: SideLabels,
  t: Texts,
  currency?: string,
): string {
  // Blank text is returned unchanged, because `Number('')` is 0 and it would read as an amount of
  // zero.
  if (isMoneyColumn(column)) return value.trim() ? formatMoney(Number(value), currency, value) : value
  // Matches `Banco` and `Banco Bank`, but no longer text, because the pattern is anchored at both
  // ends.
  if (column === 'origen' && /^Banco( Bank)?$/.test(value)) return labels.banco
  if (column === 'origen' && /^Contable( Accounting)?$/.test(value)) return labels.contabilidad
  if (column !== 'estado') return value
  const { pendiente, propuesto, confirmado } = stateLabels(t)
  const states = new Map([
    ['Pendiente Pending', pendiente],
    ['Por revisar To review', propuesto],
    ['Conciliado Reconciled', confirmado],
  ])
  // An unknown state is shown as the server sent it.
  return states.get(value) ?? value
}
