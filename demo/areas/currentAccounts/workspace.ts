/*
 * Builds the current accounts page for one side and one currency: a table of accounts, the totals
 * and the aging of the open debts. The accounts are first narrowed to the active currency. Status,
 * age bucket, search and paging then affect only the table, while the totals and the aging cover
 * all accounts in that currency. Amounts are added in cents and converted to units at the end.
 */
import type {
  AccountStatus,
  AgingKey,
  CurrentAccountRow,
  CurrentAccountsWorkspaceData,
} from '#core/api/currentAccountRecords.ts'
import { sumOf } from '../../company/sums.ts'
import { type AgeBucket, findAgeBucket } from '../../company/trade/calculations.ts'
import { pageOf } from '../../routes/pageOf.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { centsToUnits } from '../../routes/units.ts'
import { type Account, currentAccountsOf, type Debt, overdueCents, requestedAccountSide, taxIdOf } from './accounts.ts'

/**
 * The order of these entries is also the order of the buckets in the `aging` that is returned.
 */
const AGING_KEYS: Record<AgeBucket, AgingKey> = {
  vigente: 'vigente',
  '1_30': 'd1_30',
  '31_60': 'd31_60',
  '61_90': 'd61_90',
  mas_90: 'd90_mas',
}

/**
 * The dates are sorted as text, so they must be written year first. An account without debts or
 * payments gives null.
 */
const lastMovementDate = ({ debts, payments }: Account) =>
  [...debts, ...payments]
    .map(({ date }) => date)
    .sort()
    .at(-1) ?? null

export function currentAccountsWorkspace(scope: Scope): CurrentAccountsWorkspaceData {
  const { today, filters } = scope
  const { estado, tramo = 'todos' } = filters
  const all = currentAccountsOf(scope)
  const monedas = [...new Set(all.map(({ currency }) => currency))].sort()
  // A requested currency counts only if some account uses it. With accounts in ARS and USD, a
  // request for EUR shows ARS, the first in alphabetical order.
  const moneda = monedas.find((code) => code === filters.moneda) ?? monedas[0] ?? 'ARS'
  const accounts = all.filter(({ currency }) => currency === moneda)

  const keyOf = ({ due }: Debt) => AGING_KEYS[findAgeBucket(due, today)]
  const overdue = (account: Account) => overdueCents(account, today)
  // Adds what is still open, not the original amounts. An unknown key matches no debt and gives 0,
  // so an unknown `tramo` lists no accounts.
  const owedInBucket = (account: Account, key: string) =>
    sumOf(account.owed, ({ debt, cents }) => (keyOf(debt) === key ? cents : 0))
  const total = (cents: (account: Account) => number) => centsToUnits(sumOf(accounts, cents))
  // `al_dia` needs a positive balance with nothing overdue. `saldados` also takes accounts in
  // credit, whose balance is below zero.
  const statuses: Partial<Record<AccountStatus, (account: Account) => boolean>> = {
    con_saldo: ({ balance }) => balance > 0,
    vencidos: (account) => overdue(account) > 0,
    al_dia: (account) => account.balance > 0 && !overdue(account),
    saldados: ({ balance }) => balance <= 0,
  }
  // A missing or unknown status finds no entry, and the default function then lets every account
  // through.
  const [, hasStatus = () => true] = Object.entries(statuses).find(([name]) => name === estado) ?? []

  // An account passes a bucket filter if any of its open debts falls in that bucket, even when its
  // row shows another one.
  const listed = accounts.filter(
    (account) => hasStatus(account) && (tramo === 'todos' || owedInBucket(account, tramo) > 0),
  )
  // The default order comes before the filters, so an `orden` in the request replaces it.
  const {
    rows,
    page,
    pages,
    total: count,
  } = pageOf(
    listed,
    { orden: 'saldo', ...filters },
    {
      search: ({ counterparty }) => [
        counterparty.name,
        counterparty.taxId,
        counterparty.taxId.replaceAll('-', ''),
        counterparty.email,
      ],
      sorts: {
        nombre: ({ counterparty }) => counterparty.name,
        facturado: ({ charged }) => charged,
        pagado: ({ settled }) => settled,
        saldo: ({ balance }) => balance,
        vencido: overdue,
        ultimo: lastMovementDate,
      },
    },
  )

  // `tramo` is the bucket of the first open debt, so it depends on the order of `owed`.
  const rowOf = (account: Account): CurrentAccountRow => ({
    tipo: requestedAccountSide(scope),
    id: account.counterparty.id,
    moneda,
    nombre: account.counterparty.name,
    cuit: taxIdOf(account),
    facturado: centsToUnits(account.charged),
    cobrado: centsToUnits(account.settled),
    saldo: centsToUnits(account.balance),
    vencido: centsToUnits(overdue(account)),
    tramo: account.owed[0] ? keyOf(account.owed[0].debt) : null,
    pendientes: account.owed.length,
    comprobantes: account.debts.length,
    ultimo_movimiento: lastMovementDate(account),
  })
  // A bucket without debts is still included, with 0.
  const aging = Object.values(AGING_KEYS).map((key) => [key, total((account) => owedInBucket(account, key))])

  return {
    tipo: requestedAccountSide(scope),
    moneda_activa: moneda,
    monedas,
    hoy: today,
    aging: Object.fromEntries(aging),
    resumen: {
      // Add only debts. An advance to one supplier or a credit of one customer does not reduce the debt of another.
      saldo_total: total(({ owed }) => sumOf(owed, ({ cents }) => cents)),
      contrapartes_con_saldo: accounts.filter(({ balance }) => balance > 0).length,
      comprobantes_pendientes: sumOf(accounts, ({ owed }) => owed.length),
      vencido_total: total(overdue),
      contrapartes_vencidas: accounts.filter(overdue).length,
      por_vencer_total: total((account) => owedInBucket(account, 'vigente')),
      cobrado_total: total(({ settled }) => settled),
      facturado_total: total(({ charged }) => charged),
    },
    filas: rows.map(rowOf),
    pagina: page,
    total_paginas: pages,
    total_filas: count,
  }
}
