import type { BookPeriod } from '#core/api/ledgerRecords.ts'
import { addDays } from '#locale/calendar.ts'
import { formatDate } from '#locale/formatDates.ts'
import type { AutoPostingResult, PendingPosting, PostingRule } from '#workspaces/books/automatic/postingApi.ts'
import type { LedgerAccountId } from '../../company/journal/chart.ts'
import { postingsOf } from '../../company/journal/postings.ts'
import { isPosted, postMissingEntries } from '../../company/journal/postMissingEntries.ts'
import type { LedgerAccount } from '../../company/journal/records.ts'
import type { AccountId } from '../../company/trade/accounts.ts'
import { rejectRequest, statePerOwner } from '../../demo.ts'
import { type Books, fiscalYearOn, isDayInPeriod } from './books.ts'

/** The purpose of each account that automatic entries use. `accountsWithRule` adds the bank accounts. */
const RULE_LABELS: Record<
  Exclude<LedgerAccountId, AccountId | 'capital' | 'mercaderias' | 'plazos-fijos' | 'resultados'>,
  string
> = {
  caja: 'Cobros y pagos en efectivo',
  fondos: 'Suscripciones y rescates de fondos',
  deudores: 'Ventas a cobrar',
  'cheques-en-cartera': 'Cheques de clientes',
  'tarjetas-a-cobrar': 'Cobros con tarjetas y billeteras que no pasan por el banco',
  'iva-credito': 'IVA de las compras',
  'retenciones-sufridas': 'Retenciones de clientes y de tarjetas',
  proveedores: 'Compras a pagar',
  'gastos-a-pagar': 'Gastos a pagar',
  'cheques-emitidos': 'Cheques a proveedores',
  'iva-debito': 'IVA de las ventas',
  'retenciones-a-depositar': 'Retenciones a proveedores',
  ventas: 'Ventas facturadas',
  'ventas-con-tarjeta': 'Ventas cobradas con tarjeta',
  compras: 'Compras de mercadería',
  sueldos: 'Sueldos',
  alquileres: 'Alquileres',
  servicios: 'Servicios y otros gastos',
  fletes: 'Fletes',
  aranceles: 'Descuentos de las liquidaciones',
  impuestos: 'Impuestos de las liquidaciones y del banco',
  'gastos-bancarios': 'Cargos del banco',
  'diferencias-de-cambio': 'Diferencias de cambio',
}

const OPERATIONS_WITHOUT_RULE = [
  ['Venta POS', 3, 'Se cobró con una tarjeta de regalo, y ese medio de pago no tiene regla.'],
  ['Cierre de caja', 6, 'No hay una regla para los sobrantes de caja.'],
  ['Compra', 11, 'Es un bien de uso, y solo la mercadería tiene regla.'],
] as const

type PostingState = {
  /** The ids of the accounts with a confirmed rule. */
  confirmed: Set<string>
  unmatched: PendingPosting[]
  /** Why an operation was not posted, by its posting key. */
  reasons: Map<string, string>
}

const postingStateHolderOf = statePerOwner((_: Books['stored']) => ({}) as { state?: PostingState })

function accountsWithRule({ chart, company, owner }: Books) {
  const banks = company.money.accounts.filter((account) => account.company === owner)
  const labels = new Map([
    ...Object.entries(RULE_LABELS),
    ...banks.map(({ id }) => [id, 'Movimientos del banco'] as const),
  ])
  return chart.flatMap((account) => {
    const label = labels.get(account.id)
    return label ? [{ account, label }] : []
  })
}

const accountIdsWithRule = (books: Books) => accountsWithRule(books).map(({ account }) => account.id)

/**
 * Returns the initial state. Books with automatic entries start with confirmed rules and a few unmatched operations.
 */
function initialPostingState(books: Books): PostingState {
  if (!books.entries.some(({ kind }) => kind === 'automatico'))
    return { confirmed: new Set(), unmatched: [], reasons: new Map() }
  const unmatched = OPERATIONS_WITHOUT_RULE.map(([origenKind, daysAgo, detalle]) => ({
    id: `${books.owner}-${daysAgo}`,
    origenKind,
    detalle,
    fecha: formatDate(addDays(books.company.seededOn, -daysAgo)),
  }))
  return { confirmed: new Set(accountIdsWithRule(books)), unmatched, reasons: new Map() }
}

const postingStateOf = (books: Books) =>
  (postingStateHolderOf(books.stored, books.company.demo).state ??= initialPostingState(books))

export function postingRules(books: Books): PostingRule[] {
  const { confirmed } = postingStateOf(books)
  return accountsWithRule(books).map(({ account, label }) => ({
    id: account.id,
    etiqueta: label,
    cuentaCodigo: account.code,
    cuentaNombre: account.name,
    estado: confirmed.has(account.id) ? 'confirmada' : 'plantilla',
  }))
}

/**
 * Returns the operations that wait to be posted. Leaves out those whose record, such as a payment, was voided since.
 */
export function pendingPostings(books: Books): PendingPosting[] {
  const { company, owner } = books
  const { unmatched, reasons } = postingStateOf(books)
  const waiting = reasons.size ? postingsOf(company, owner) : []
  return unmatched.concat(
    waiting.flatMap(({ key, text, date }) => {
      const detalle = reasons.get(key)
      return detalle ? { id: key, origenKind: text, fecha: formatDate(date), detalle } : []
    }),
  )
}

export function confirmRules(books: Books) {
  if (!books.chart.length) rejectRequest(409, 'Primero armá el plan de cuentas.')
  const ids = accountIdsWithRule(books)
  postingStateOf(books).confirmed = new Set(ids)
  return ids.length
}

export function postOperationsOfPeriod(books: Books, period: BookPeriod): AutoPostingResult {
  const { company, journal, owner, user } = books
  const ends = books.stored.years.map(({ hasta }) => addDays(hasta, 1)).filter((day) => isDayInPeriod(period, day))
  if (![period.desde, ...ends].every((day) => fiscalYearOn(books, day))) {
    rejectRequest(409, 'Hay días del período que no están en ningún ejercicio. Creá el ejercicio desde el Resumen.')
  }
  const { confirmed, reasons } = postingStateOf(books)
  const hasRule = ({ id }: LedgerAccount) => confirmed.has(id)
  const run = postMissingEntries(company, owner, period.desde, period.hasta, user.name, hasRule)
  for (const key of reasons.keys()) if (isPosted(journal, key)) reasons.delete(key)
  for (const { key, reason } of run.pending) reasons.set(key, reason)
  return {
    contabilizados: run.posted + run.reversed,
    omitidosIdempotentes: run.skipped,
    pendientes: pendingPostings(books).length,
  }
}
