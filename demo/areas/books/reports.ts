import type {
  AccountLedger,
  BookPeriod,
  FinancialStatements,
  StatementLine,
  TrialBalance,
} from '#core/api/ledgerRecords.ts'
import { daysBetween } from '#locale/calendar.ts'
import type { Entry, LedgerAccount } from '../../company/journal/records.ts'
import { sumOf } from '../../company/sums.ts'
import { type Filters, pageOf } from '../../routes/pageOf.ts'
import { accountNamed, isResult, isUnder, levelOf } from './accounts.ts'
import { ALL_TIME, type Books, periodFrom, postedIn, yearOn } from './books.ts'

/** A close within the period would wipe out the very balances that are asked for, and its opening count them twice. */
function withoutYearEnds({ kept }: Books, { desde }: BookPeriod, entries: Entry[]) {
  const openings = new Set(kept.years.map(({ opening }) => opening))
  return entries.filter(
    (entry) => !(entry.kind === 'cierre' && entry.date >= desde) && !(openings.has(entry) && entry.date > desde),
  )
}

/** Above 0 on the debit side. */
export type Balance = { account: LedgerAccount; cents: number }

/** Of the accounts that these entries touch, in the chart's order. */
export function balancesOf({ chart }: Books, entries: Entry[]) {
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

/** Of a group: the lines of all its accounts. Balances are above 0 on the account's usual side. */
export function accountLedger(books: Books, filters: Filters): AccountLedger {
  const chosen = accountNamed(books, filters.cuenta)
  const { desde, hasta } = periodFrom(filters, ALL_TIME)
  const sign = chosen.nature === 'D' ? 1 : -1
  let [opening, balance] = [0, 0]
  const movements = postedIn(books, { ...ALL_TIME, hasta })
    .sort((a, b) => a.date.localeCompare(b.date) || Number(a.number) - Number(b.number))
    .flatMap((entry) =>
      entry.lines.flatMap(({ account, text, debitCents, creditCents }) => {
        if (account !== chosen && !isUnder(account, chosen)) return []
        balance += sign * (debitCents - creditCents)
        if (entry.date < desde) {
          opening = balance
          return []
        }
        return {
          asientoId: entry.id,
          fecha: entry.date,
          numero: Number(entry.number),
          ejercicio: yearOn(books, entry.date)?.name ?? '',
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

/** It starts with the oldest open year unless asked otherwise: only that one has its opening balances among its entries. */
export function trialBalance(books: Books, filters: Filters): TrialBalance {
  const { kept, today } = books
  const desde = kept.years.find(({ closed }) => !closed)?.desde ?? `${today.slice(0, 4)}-01-01`
  const period = periodFrom(filters, { desde, hasta: daysBetween(desde, today) < 0 ? desde : today })
  const balances = balancesOf(books, withoutYearEnds(books, period, postedIn(books, period)))
  const filas = books.chart.flatMap((account) => {
    const own = balances.filter(
      (one) => one.account === account || (!account.postable && isUnder(one.account, account)),
    )
    if (!own.length) return []
    const [debit, credit] = [sumOf(own, (one) => one.debit), sumOf(own, (one) => one.credit)]
    return {
      cuentaId: account.id,
      codigo: account.code,
      nombre: account.name,
      nivel: levelOf(account),
      imputable: account.postable,
      debeCentavos: debit,
      haberCentavos: credit,
      saldoDeudorCentavos: Math.max(0, debit - credit),
      saldoAcreedorCentavos: Math.max(0, credit - debit),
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

const linesOf = (balances: Balance[], type: LedgerAccount['type']): StatementLine[] =>
  balances
    .filter(({ account, cents }) => account.type === type && cents)
    .map(({ account, cents }) => ({
      cuentaId: account.id,
      codigo: account.code,
      nombre: account.name,
      saldoCentavos: type === 'activo' || type === 'egreso' ? cents : -cents,
    }))

const totalOf = (lines: StatementLine[]) => sumOf(lines, ({ saldoCentavos }) => saldoCentavos)

export function financialStatements(books: Books, filters: Filters): FinancialStatements {
  const lastDay = filters.hasta || books.today
  const usualStart = yearOn(books, lastDay)?.desde ?? `${lastDay.slice(0, 4)}-01-01`
  const { desde, hasta } = periodFrom(filters, { desde: usualStart, hasta: lastDay })
  const counted = withoutYearEnds(books, { desde, hasta }, postedIn(books, { ...ALL_TIME, hasta }))
  const { before = [], within = [] } = Object.groupBy(counted, ({ date }) => (date < desde ? 'before' : 'within'))
  const [standing, earned] = [balancesOf(books, counted), balancesOf(books, within)]

  const [ingresos, egresos] = [linesOf(earned, 'ingreso'), linesOf(earned, 'egreso')]
  const [activo, pasivo] = [linesOf(standing, 'activo'), linesOf(standing, 'pasivo')]
  const earlier = -sumOf(balancesOf(books, before), ({ account, cents }) => (isResult(account) ? cents : 0))
  const patrimonioNeto = linesOf(standing, 'pn').concat(
    earlier
      ? { cuentaId: 'anteriores', codigo: '', nombre: 'Resultados anteriores sin refundir', saldoCentavos: earlier }
      : [],
  )
  const result = totalOf(ingresos) - totalOf(egresos)
  const otherSide = totalOf(pasivo) + totalOf(patrimonioNeto) + result
  return {
    desde,
    hasta,
    situacionPatrimonial: {
      activo,
      pasivo,
      patrimonioNeto,
      totalActivoCentavos: totalOf(activo),
      totalPasivoCentavos: totalOf(pasivo),
      totalPnCentavos: totalOf(patrimonioNeto),
      resultadoDelEjercicioCentavos: result,
      totalPasivoYPatrimonioCentavos: otherSide,
      cuadra: totalOf(activo) === otherSide,
      diferenciaCentavos: totalOf(activo) - otherSide,
    },
    resultados: {
      ingresos,
      egresos,
      totalIngresosCentavos: totalOf(ingresos),
      totalEgresosCentavos: totalOf(egresos),
      resultadoNetoCentavos: result,
    },
  }
}
