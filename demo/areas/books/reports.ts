import type {
  AccountLedger,
  BookPeriod,
  FinancialStatements,
  StatementLine,
  TrialBalance,
} from '#core/api/ledgerRecords.ts'
import type { Entry, LedgerAccount } from '../../company/journal/records.ts'
import { sumOf } from '../../company/sums.ts'
import { type Filters, pageOf } from '../../routes/pageOf.ts'
import { findAccount, isIncomeOrExpenseAccount, isSubaccountOf, levelOf } from './accounts.ts'
import { ALL_TIME, type Books, fiscalYearOn, parseBookPeriod, postedEntriesIn } from './books.ts'

/**
 * Returns the entries that make up the balances at the end of a period. Leaves out the closing of a year within the
 * period, which sets all balances to 0, and the opening of the next year, which restores them.
 */
function entriesForBalances(books: Books, { desde, hasta }: BookPeriod): Entry[] {
  const openings = new Set(books.stored.years.map(({ opening }) => opening))
  return postedEntriesIn(books, { ...ALL_TIME, hasta }).filter(
    (entry) => !(entry.kind === 'cierre' && entry.date >= desde) && !(openings.has(entry) && entry.date > desde),
  )
}

/** Returns the last day of a report: `hasta` or, if it is missing, the later day of today and `desde`. */
const lastDayOfReport = ({ today }: Books, { desde = '', hasta }: Filters) => hasta || (desde > today ? desde : today)
const fiscalYearStart = (books: Books, day: string) => fiscalYearOn(books, day)?.desde ?? `${day.slice(0, 4)}-01-01`

/** `cents` is positive on the debit side. */
export type Balance = { account: LedgerAccount; cents: number }

/** Returns the balances of the accounts that these entries use, in the order of the chart. */
export function accountBalances({ chart }: Books, entries: Entry[]) {
  const byAccount = Map.groupBy(
    entries.flatMap(({ lines }) => lines),
    ({ account }) => account,
  )
  return chart.flatMap((account) => {
    const lines = byAccount.get(account)
    if (!lines) return []
    const [debit, credit] = [sumOf(lines, (line) => line.debitCents), sumOf(lines, (line) => line.creditCents)]
    return { account, debit, credit, cents: debit - credit }
  })
}

/** Returns the lines of an account or of a whole group. Balances are positive on its normal side, debit or credit. */
export function accountLedger(books: Books, filters: Filters): AccountLedger {
  const chosen = findAccount(books, filters.cuenta)
  const { desde, hasta } = parseBookPeriod(filters, ALL_TIME)
  const sign = chosen.nature === 'D' ? 1 : -1
  let [opening, balance] = [0, 0]
  const movements = entriesForBalances(books, { desde, hasta })
    .sort((a, b) => a.date.localeCompare(b.date) || Number(a.number) - Number(b.number))
    .flatMap((entry) =>
      entry.lines.flatMap(({ account, text, debitCents, creditCents }) => {
        if (account !== chosen && !isSubaccountOf(account, chosen)) return []
        balance += sign * (debitCents - creditCents)
        if (entry.date < desde) {
          opening = balance
          return []
        }
        return {
          asientoId: entry.id,
          fecha: entry.date,
          numero: Number(entry.number),
          ejercicio: fiscalYearOn(books, entry.date)?.name ?? '',
          glosa: text || entry.text,
          debeCentavos: debitCents,
          haberCentavos: creditCents,
          saldoCentavos: balance,
        }
      }),
    )
  const { rows, total, page, pages } = pageOf(movements, filters)
  return {
    cuenta: { codigo: chosen.code, nombre: chosen.name, naturaleza: chosen.nature },
    saldoInicialCentavos: opening,
    totalDebeCentavos: sumOf(movements, ({ debeCentavos }) => debeCentavos),
    totalHaberCentavos: sumOf(movements, ({ haberCentavos }) => haberCentavos),
    saldoFinalCentavos: balance,
    filas: rows,
    total,
    pagina: page,
    paginas: pages,
  }
}

/** Returns the period's sums and the balances at its end. By default, the period starts with the oldest open year. */
export function trialBalance(books: Books, filters: Filters): TrialBalance {
  const hasta = lastDayOfReport(books, filters)
  const [ownYear, openYear] = [fiscalYearStart(books, hasta), books.stored.years.find(({ closed }) => !closed)?.desde]
  const period = parseBookPeriod(filters, { desde: openYear && openYear < ownYear ? openYear : ownYear, hasta })
  const counted = entriesForBalances(books, period)
  const within = counted.filter(({ date }) => date >= period.desde)
  const sums = new Map(accountBalances(books, within).map((balance) => [balance.account, balance]))
  const balances = accountBalances(books, counted)
    .map(({ account, cents }) => ({ debit: 0, credit: 0, ...sums.get(account), account, cents }))
    .filter(({ debit, credit, cents }) => debit || credit || cents)
  const filas = books.chart.flatMap((account) => {
    const own = balances.filter(
      (balance) => balance.account === account || (!account.postable && isSubaccountOf(balance.account, account)),
    )
    if (!own.length) return []
    const balance = sumOf(own, ({ cents }) => cents)
    return {
      cuentaId: account.id,
      codigo: account.code,
      nombre: account.name,
      nivel: levelOf(account),
      imputable: account.postable,
      debeCentavos: sumOf(own, ({ debit }) => debit),
      haberCentavos: sumOf(own, ({ credit }) => credit),
      saldoDeudorCentavos: Math.max(0, balance),
      saldoAcreedorCentavos: Math.max(0, -balance),
    }
  })
  return {
    ...period,
    filas,
    cuadra: sumOf(balances, ({ cents }) => cents) === 0,
    totalDebeCentavos: sumOf(balances, ({ debit }) => debit),
    totalHaberCentavos: sumOf(balances, ({ credit }) => credit),
    totalDeudorCentavos: sumOf(balances, ({ cents }) => Math.max(0, cents)),
    totalAcreedorCentavos: sumOf(balances, ({ cents }) => Math.max(0, -cents)),
  }
}

const statementLinesOfType = (balances: Balance[], type: LedgerAccount['type']): StatementLine[] =>
  balances
    .filter(({ account, cents }) => account.type === type && cents)
    .map(({ account, cents }) => ({
      cuentaId: account.id,
      codigo: account.code,
      nombre: account.name,
      saldoCentavos: type === 'activo' || type === 'egreso' ? cents : -cents,
    }))

const sumStatementLines = (lines: StatementLine[]) => sumOf(lines, ({ saldoCentavos }) => saldoCentavos)

export function financialStatements(books: Books, filters: Filters): FinancialStatements {
  const lastDay = lastDayOfReport(books, filters)
  const { desde, hasta } = parseBookPeriod(filters, { desde: fiscalYearStart(books, lastDay), hasta: lastDay })
  const counted = entriesForBalances(books, { desde, hasta })
  const { before = [], within = [] } = Object.groupBy(counted, ({ date }) => (date < desde ? 'before' : 'within'))
  const [balancesAtEnd, balancesOfPeriod] = [accountBalances(books, counted), accountBalances(books, within)]

  const [ingresos, egresos] = [
    statementLinesOfType(balancesOfPeriod, 'ingreso'),
    statementLinesOfType(balancesOfPeriod, 'egreso'),
  ]
  const [activo, pasivo] = [
    statementLinesOfType(balancesAtEnd, 'activo'),
    statementLinesOfType(balancesAtEnd, 'pasivo'),
  ]
  const earlier = -sumOf(accountBalances(books, before), ({ account, cents }) =>
    isIncomeOrExpenseAccount(account) ? cents : 0,
  )
  const patrimonioNeto = statementLinesOfType(balancesAtEnd, 'pn').concat(
    earlier
      ? { cuentaId: 'anteriores', codigo: '', nombre: 'Resultados anteriores sin refundir', saldoCentavos: earlier }
      : [],
  )
  const result = sumStatementLines(ingresos) - sumStatementLines(egresos)
  const otherSide = sumStatementLines(pasivo) + sumStatementLines(patrimonioNeto) + result
  return {
    desde,
    hasta,
    situacionPatrimonial: {
      activo,
      pasivo,
      patrimonioNeto,
      totalActivoCentavos: sumStatementLines(activo),
      totalPasivoCentavos: sumStatementLines(pasivo),
      totalPnCentavos: sumStatementLines(patrimonioNeto),
      resultadoDelEjercicioCentavos: result,
      totalPasivoYPatrimonioCentavos: otherSide,
      cuadra: sumStatementLines(activo) === otherSide,
      diferenciaCentavos: sumStatementLines(activo) - otherSide,
    },
    resultados: {
      ingresos,
      egresos,
      totalIngresosCentavos: sumStatementLines(ingresos),
      totalEgresosCentavos: sumStatementLines(egresos),
      resultadoNetoCentavos: result,
    },
  }
}
