/*
 * Manages the fiscal years of a company's books: it summarizes years and months, adds years,
 * closes or reopens months, and closes a year in two steps. One user requests the closing and a
 * different user approves it, and both steps run the same checks. Approval posts entries into the
 * same entry list from which the balances are computed, so the order of its steps matters. The
 * stored years stay sorted from oldest to newest, and several functions depend on that.
 */
import { asText } from '#base/values.ts'
import { hasPermission } from '#core/access.ts'
import type { BooksSummary, YearEndClosing } from '#core/api/ledgerRecords.ts'
import { addDays, addMonths, monthOf, monthRange } from '#locale/calendar.ts'
import { formatDate } from '#locale/formatDates.ts'
import { postYearEnd } from '../../company/journal/actions.ts'
import type { EntryLine } from '../../company/journal/records.ts'
import { sumOf } from '../../company/sums.ts'
import { rejectRequest } from '../../demo.ts'
import { findById } from '../../routes/requestValues.ts'
import { isIncomeOrExpenseAccount } from './accounts.ts'
import {
  ALL_TIME,
  type Books,
  type Closing,
  fiscalYearOn,
  isDayInPeriod,
  parseBookPeriod,
  postedEntriesIn,
  type Year,
} from './books.ts'
import { accountBalances, type Balance } from './reports.ts'

/**
 * Builds twelve months from the first one and cuts those after the last. A year from 2025-07-01 to
 * 2026-03-31 keeps nine months, 2025-07 to 2026-03. Months compare correctly as text because they
 * are written year first.
 */
const monthsOf = ({ desde, hasta }: Year) =>
  Array.from({ length: 12 }, (_, index) => addMonths(monthOf(desde), index)).filter((month) => month <= monthOf(hasta))

/**
 * Stores the set even when it was just created, so that a month which a caller adds to the result
 * is kept in the journal.
 */
function closedMonthsOf({ journal, owner }: Books) {
  const months = journal.closedMonths.get(owner) ?? new Set<string>()
  journal.closedMonths.set(owner, months)
  return months
}

export function booksSummary(books: Books): BooksSummary {
  const { legal, user, chart, stored } = books
  const byMonth = Map.groupBy(books.entries, ({ date }) => monthOf(date))
  // The newest year comes first in the response. The copy leaves the stored list in its ascending
  // order.
  const years = stored.years.toReversed()
  return {
    sociedad: legal,
    puede: {
      editar: hasPermission(user.access, 'editar_contabilidad'),
      cerrar: hasPermission(user.access, 'cerrar_ejercicio'),
    },
    planVersion: chart.length ? 1 : 0,
    ejercicios: years.map(({ id, name, desde, hasta, closed }) => ({
      id,
      nombre: name,
      desde,
      hasta,
      estado: closed ? 'cerrado' : 'abierto',
    })),
    periodos: years.flatMap((year) =>
      monthsOf(year).map((month) => {
        // A month without entries is still listed, with both counts at 0.
        const entries = byMonth.get(month) ?? []
        const drafts = entries.filter(({ state }) => state === 'borrador').length
        // The two counts don't overlap: a month with 10 entries, 3 of them drafts, shows 7 entries
        // and 3 drafts. A closed year overrides the state of its months.
        return {
          id: month,
          ejercicioId: year.id,
          mes: Number(month.slice(5)),
          anio: Number(month.slice(0, 4)),
          estado: year.closed ? 'bloqueado' : closedMonthsOf(books).has(month) ? 'cerrado' : 'abierto',
          asientos: entries.length - drafts,
          borradores: drafts,
        }
      }),
    ),
  }
}

export function addYear({ stored: { years } }: Books, sent: Record<string, unknown>): Year {
  const { desde, hasta } = parseBookPeriod(sent, { desde: '', hasta: '' })
  // Only whole months are accepted, so that each month belongs to at most one year.
  if (!desde.endsWith('-01') || hasta !== monthRange(monthOf(hasta)).hasta) {
    rejectRequest(400, 'Un ejercicio empieza el primer día de un mes y termina el último día de un mes.')
  }
  // Eleven months after the first is the last one allowed: a year that starts in 2026-01 may end
  // in 2026-12 at the latest.
  if (monthOf(hasta) > addMonths(monthOf(desde), 11)) rejectRequest(400, 'Un ejercicio dura doce meses como máximo.')
  // Two cases clash: a year that overlaps the new one, and a closed year that ends on or after the
  // new start. With 2025 closed, adding 2024 is rejected although the dates don't overlap. The
  // message below tells the cases apart by the same date comparison.
  const clash = years.find((year) => desde <= year.hasta && (year.desde <= hasta || year.closed))
  if (clash)
    rejectRequest(
      409,
      `Esas fechas ${clash.desde <= hasta ? 'se superponen con el' : 'son anteriores al'} ejercicio ${clash.name}.`,
    )
  const name = asText(sent.nombre).trim() || hasta.slice(0, 4)
  // The start month is enough for a unique id, because years start on the first of a month and
  // can't overlap.
  const year = { id: `ej-${monthOf(desde)}`, name, desde, hasta, closed: false }
  years.push(year)
  // Keeps the oldest year first. The search for the oldest open year and the reversed list in the
  // summary rely on it.
  years.sort((a, b) => a.desde.localeCompare(b.desde))
  return year
}

const hasDrafts = ({ entries }: Books, period: Pick<Year, 'desde' | 'hasta'>) =>
  entries.some(({ state, date }) => state === 'borrador' && isDayInPeriod(period, date))

export function setMonthClosed(books: Books, month: string, closed: boolean) {
  const year =
    books.stored.years.find((year) => monthsOf(year).includes(month)) ?? rejectRequest(404, 'No encontramos ese mes.')
  if (year.closed) rejectRequest(409, 'Ese mes pertenece a un ejercicio cerrado.')
  // Drafts block only the closing of a month. Reopening skips this check.
  if (closed && hasDrafts(books, monthRange(month))) rejectRequest(409, 'Un mes con borradores no se puede cerrar.')
  closedMonthsOf(books)[closed ? 'add' : 'delete'](month)
}

const findRetainedEarningsAccount = ({ chart }: Books) =>
  chart.find(({ id }) => id === 'resultados') ??
  rejectRequest(409, 'Al plan de cuentas le falta la cuenta de resultados no asignados.')

/**
 * Starts at the beginning of `ALL_TIME` and not at the start of the year, so balances carried from
 * earlier years are included.
 */
const balancesAtYearEnd = (books: Books, { hasta }: Year) =>
  accountBalances(books, postedEntriesIn(books, { ...ALL_TIME, hasta }))
const incomeAndExpenseBalances = (books: Books, year: Year) =>
  balancesAtYearEnd(books, year).filter(({ account }) => isIncomeOrExpenseAccount(account))

/**
 * Credit balances are negative here, so the sum is negated to show a profit as positive. Income of
 * -500 and expenses of 300 add up to -200, which gives a net result of 200.
 */
export const closingView = (books: Books, { id, year, state, askedBy }: Closing): YearEndClosing => ({
  id,
  ejercicioId: year.id,
  ejercicioNombre: year.name,
  estado: state,
  resultadoNetoCentavos: -sumOf(incomeAndExpenseBalances(books, year), ({ cents }) => cents),
  solicitadoPor: askedBy.name,
  cuentaResultadoCodigo: findRetainedEarningsAccount(books).code,
  cuentaResultadoNombre: findRetainedEarningsAccount(books).name,
})

/**
 * Runs both when a closing is requested and when it is approved, because the books can change in
 * between. Rejects the request at the first condition that fails.
 */
function requireClosableYear(books: Books, year: Year) {
  if (year.closed) rejectRequest(409, 'Ese ejercicio ya está cerrado.')
  // A year can be closed only after its end, because nobody can add entries to a closed year.
  if (year.hasta > books.today)
    rejectRequest(409, `El ejercicio ${year.name} termina recién el ${formatDate(year.hasta)}.`)
  // The first open year is the oldest one because the list is sorted. Years are compared by
  // identity, so `year` must be the stored object and not a copy.
  const oldest = books.stored.years.find(({ closed }) => !closed)
  if (oldest !== year) rejectRequest(409, `Primero cerrá el ejercicio ${oldest?.name}.`)
  if (hasDrafts(books, year))
    rejectRequest(409, 'Ese ejercicio tiene asientos en borrador. Contabilizalos o borralos antes de cerrarlo.')
  // The result is not needed. The call rejects the request if the account that receives the year's
  // result is missing from the chart.
  findRetainedEarningsAccount(books)
}

export function requestYearClosing(books: Books, id: string) {
  const { years, closings } = books.stored
  const year = findById(years, id, 'ese ejercicio')
  requireClosableYear(books, year)
  // Allows one pending closing per year. An approved one doesn't count here.
  if (closings.some((closing) => closing.year === year && closing.state === 'pendiente')) {
    rejectRequest(409, 'Ya se pidió el cierre de ese ejercicio. Falta que otra persona lo apruebe.')
  }
  // The number continues from the length of the list, so ids stay unique as long as closings are
  // only appended.
  closings.push({ id: `cie-${closings.length + 1}`, year, state: 'pendiente', askedBy: books.user })
}

export const findPendingClosing = ({ stored }: Books, id: string) =>
  stored.closings.find((closing) => closing.id === id && closing.state === 'pendiente') ??
  rejectRequest(409, 'Esa solicitud de cierre ya no está pendiente.')

/**
 * Writes each balance as a debit or a credit and drops those that are 0. With sign 1, a balance of
 * 500 becomes a debit of 500. With sign -1 it becomes a credit of 500, which cancels it.
 */
const balancesToEntryLines = (balances: Balance[], sign: 1 | -1): EntryLine[] =>
  balances
    .filter(({ cents }) => cents)
    .map(({ account, cents }) => ({
      account,
      text: '',
      debitCents: Math.max(0, sign * cents),
      creditCents: Math.max(0, -sign * cents),
    }))

/**
 * Closes a year with three entries. The first moves income and expenses to the retained earnings, the second sets all
 * balances to 0, and the third restores them on the first day of the next year.
 */
export function approveYearClosing(books: Books, closing: Closing) {
  const { year } = closing
  const { company, owner, user } = books
  if (closing.askedBy.username === user.username) {
    rejectRequest(403, 'Vos pediste este cierre: tiene que aprobarlo otra persona.')
  }
  // The checks and the creation of the next year come before the first posting, so a rejection in
  // them leaves the entries unchanged.
  requireClosableYear(books, year)
  const firstDay = addDays(year.hasta, 1)
  // For a year that ends on 2025-12-31, the first day is 2026-01-01 and the last day is
  // 2026-12-31. These dates are used only if no year contains the first day yet.
  const lastDay = monthRange(addMonths(monthOf(firstDay), 11)).hasta
  const next = fiscalYearOn(books, firstDay) ?? addYear(books, { desde: firstDay, hasta: lastDay })

  // Adds the entry to `books.entries` at once, because the balances for the following entry are
  // computed from that list. If `postYearEnd` returns no entry, nothing is added.
  function post(kind: 'cierre' | 'apertura', date: string, text: string, lines: EntryLine[]) {
    const entry = postYearEnd(company, { kind, date, text, lines, company: owner, createdBy: user.name })
    if (entry) books.entries.push(entry)
    return entry
  }
  const results = incomeAndExpenseBalances(books, year)
  // The net line makes the entry balance. With income of -500 and expenses of 300, net is 200.
  // After reversal, income is debited 500, expenses are credited 300 and retained earnings are
  // credited 200.
  const net = { account: findRetainedEarningsAccount(books), cents: -sumOf(results, ({ cents }) => cents) }
  post('cierre', year.hasta, `Refundición de resultados ${year.name}`, balancesToEntryLines([...results, net], -1))
  // Has to be computed after the first entry, so that the result is already in retained earnings,
  // and before the second, which sets the balances to 0. The opening entry reuses this same list.
  const carried = balancesAtYearEnd(books, year)
  post('cierre', year.hasta, `Cierre del ejercicio ${year.name}`, balancesToEntryLines(carried, -1))
  next.opening = post('apertura', firstDay, `Apertura del ejercicio ${next.name}`, balancesToEntryLines(carried, 1))

  // Months that were closed earlier are added again without effect.
  for (const month of monthsOf(year)) closedMonthsOf(books).add(month)
  year.closed = true
  closing.state = 'aprobado'
}
