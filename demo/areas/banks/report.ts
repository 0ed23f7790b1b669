/*
 * Builds the bank report from one call to findAccountsAndMovements, which returns several nested
 * selections. The list of accounts uses all accounts of the scope and all their movements in the
 * period, while totals, days and charges use only what the bank, account and currency filters
 * leave. The search text and the page affect only the listed movements and their counts. Amounts
 * stay in cents, and currencies are never added together.
 */
import { hasPermission } from '#core/access.ts'
import type { BalanceStamp, BankChargeLine, BankCurrencyTotals, BanksData } from '#core/api/bankRecords.ts'
import { DAY_MS, daysBetween } from '#locale/calendar.ts'
import type { Company } from '../../company/company.ts'
import { balanceOf } from '../../company/money/calculations.ts'
import { CHARGES } from '../../company/money/concepts.ts'
import type { BankAccount, BankMovement } from '../../company/money/records.ts'
import { sumOf } from '../../company/sums.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { platformsOf } from '../platforms.ts'
import { bankAccountFields, findAccountsAndMovements } from './statement.ts'

/**
 * Splits by sign and returns both sums as positive numbers: 500, -200 and null give ingresos 500
 * and egresos 200. A null amount adds nothing to either.
 */
const sumCreditsAndDebits = (movements: BankMovement[]) => ({
  ingresos: sumOf(movements, ({ cents }) => Math.max(0, cents ?? 0)),
  egresos: sumOf(movements, ({ cents }) => Math.max(0, -(cents ?? 0))),
})

/**
 * Returns when the balances were last updated: at 6:40, when the banks report, or later if a user has fetched them. The
 * result is never in the future.
 */
function lastBalanceUpdate({ demo, today }: Scope, accounts: BankAccount[]): BalanceStamp {
  // Days written as year-month-day sort correctly as text, so the last one is the latest. Accounts
  // without a reported day drop out.
  const day = accounts
    .flatMap(({ reportedUntil }) => reportedUntil ?? [])
    .sort()
    .at(-1)
  if (!day) return {}
  // The second value is the present time of day moved back to the reported day. If the balances
  // are of today and it is 5:00, the result is 5:00 and not 6:40, which is still to come.
  const morning = Math.min(Date.parse(`${day}T06:40:00-03:00`), demo.now() - daysBetween(day, today) * DAY_MS)
  const instant = Math.max(morning, ...accounts.flatMap(({ fetchedAt }) => fetchedAt ?? []))
  return { actualizadoEn: new Date(instant).toISOString(), fechaSaldo: day }
}

/**
 * Gives saldo only if every account in the currency has a balance. With balances of 100, 50 and
 * one unknown, saldo is null, saldoParcial is 150 and cuentasConSaldo is 2. A balance of zero
 * counts as known; if none is known, both amounts are null.
 */
function totalsByCurrency(scope: Scope, company: Company, accounts: BankAccount[], movements: BankMovement[]) {
  return [...Map.groupBy(accounts, ({ currency }) => currency)].map(([moneda, own]): BankCurrencyTotals => {
    const balances = own.flatMap((account) => balanceOf(company, account) ?? [])
    const known = balances.length ? sumOf(balances, Number) : null
    const moved = movements.filter(({ currency }) => currency === moneda)
    return {
      moneda,
      saldo: balances.length === own.length ? known : null,
      saldoParcial: known,
      cuentasConSaldo: balances.length,
      cuentas: own.length,
      ...lastBalanceUpdate(scope, own),
      ...sumCreditsAndDebits(moved),
      sinImporte: moved.filter(({ cents }) => cents === null).length,
    }
  })
}

/**
 * Keeps the order of CHARGES and leaves out codes without movements. Amounts keep their sign, so a
 * debit lowers importe.
 */
const sumBankChargesByType = (movements: BankMovement[]): BankChargeLine[] =>
  Object.entries(CHARGES).flatMap(([codigo, { name, group }]) => {
    const own = movements.filter(({ charge }) => charge === codigo)
    const importe = sumOf(own, ({ cents }) => cents ?? 0)
    return own.length ? { codigo, nombre: name, grupo: group, cantidad: own.length, importe } : []
  })

export function bankReport(scope: Scope): BanksData {
  const { company, accounts, chosen, ofPeriod, movements, listed, lineOf, period } = findAccountsAndMovements(scope)
  const connected = platformsOf(scope.session.organization, scope.demo).filter(({ conectada }) => conectada)
  // Grouped from ofPeriod and not from movements, so that an account keeps its figures when the
  // filters select another one.
  const movementsOf = Map.groupBy(ofPeriod, ({ account }) => account)
  const byCurrency = Map.groupBy(movements, ({ currency }): string => currency)
  // The map keeps one name per platform, however many accounts the bank has.
  const bankNames = new Map(accounts.map(({ platform, bank }) => [platform, bank]))
  return {
    periodo: period,
    cuentas: accounts.map((account) => ({
      ...bankAccountFields(company, account),
      key: account.id,
      plataforma: account.platform,
      numeroCuenta: account.number,
      alias: account.alias,
      cbu: account.cbu,
      saldo: balanceOf(company, account),
      ...lastBalanceUpdate(scope, [account]),
      ...sumCreditsAndDebits(movementsOf.get(account) ?? []),
      movimientos: movementsOf.get(account)?.length ?? 0,
      conectado: connected.some(({ platform }) => platform === account.platform),
    })),
    totales: totalsByCurrency(scope, company, chosen, movements),
    bancos: [...bankNames].map(([plataforma, nombre]) => ({ plataforma, nombre })),
    movimientos: listed.rows.map(lineOf),
    cantidad: listed.total,
    pagina: listed.page,
    paginas: listed.pages,
    dias: [...byCurrency].flatMap(([moneda, own]) =>
      [...Map.groupBy(own, ({ date }) => date)].map(([fecha, ofDay]) => ({
        fecha,
        moneda,
        ...sumCreditsAndDebits(ofDay),
      })),
    ),
    // These lines show no currency, so add up the charges in only one: the currency of the first totals.
    impuestos: sumBankChargesByType(byCurrency.get(chosen[0]?.currency ?? '') ?? []),
    puedeExportar: hasPermission(scope.session.user.access, 'exportar'),
  }
}
