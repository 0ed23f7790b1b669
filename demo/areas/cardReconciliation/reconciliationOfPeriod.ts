/*
 * Builds the reconciliation report of a period from the company's settlements and bank movements.
 * Settlements and movements are filtered by period separately, and the user's rejections are then
 * applied to both. A rejected match therefore moves its settlements out of the credited group and
 * turns its credits into unidentified ones, without changing the stored records.
 */
import type { CardSalesReconciliation, SalesDifference } from '#core/api/cardReconciliationRecords.ts'
import { daysBetween } from '#locale/calendar.ts'
import { companyOf } from '../../company/company.ts'
import { AWAITED_STATUSES, type BankStatus, payoutCents, sumNetCents } from '../../company/money/calculations.ts'
import type { BankMovement, Settlement } from '../../company/money/records.ts'
import { sumOf } from '../../company/sums.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { centsToUnits } from '../../routes/units.ts'
import { createBankStatusLookup, matchesOf, rejectedSettlements } from './matches.ts'

/**
 * Returns an empty list or a single item, so that `flatMap` drops settlements without a
 * difference. The comparison uses gross amounts: 100000 cents settled against 98500 sold gives a
 * difference of 15 units. The difference is negative if the sales exceed the settlement.
 */
function salesDifference({ terminal, number, payday, grossCents, sales }: Settlement): SalesDifference[] {
  const soldCents = sumOf(sales, (sale) => sale.grossCents)
  if (soldCents === grossCents) return []
  const amounts = {
    bruto: centsToUnits(grossCents),
    ventas: centsToUnits(soldCents),
    diferencia: centsToUnits(grossCents - soldCents),
  }
  return [
    {
      plataforma: terminal.processor.name,
      liquidacion: number,
      fecha: payday,
      cantidad_ventas: sales.length,
      ...amounts,
    },
  ]
}

/**
 * Returns the results of a period. If a user has rejected a match, its settlements are expected again, and its bank
 * credits are unidentified.
 */
export function reconciliationOfPeriod(scope: Scope): CardSalesReconciliation {
  const { money } = companyOf(scope.session.organization, scope.demo)
  const matches = matchesOf(scope)
  const rejected = rejectedSettlements(scope)
  // `matchesOf` ignores the period, so the date is checked here. Rejected matches don't count, but
  // undecided ones do.
  const countMatches = (type: string) =>
    matches.filter(({ tipo, state, date }) => tipo === type && state !== 'rechazado' && scope.matchesInPeriod({ date }))
      .length

  const settlements = money.settlements.filter(scope.matchesInPeriod)
  // The lookup collects the rejections once and is then used for all settlements.
  const statusOf = createBankStatusLookup(scope)
  const settlementsWithStatus = (...states: BankStatus[]) =>
    settlements.filter((settlement) => states.includes(statusOf(settlement)))
  const [credited, late] = [settlementsWithStatus('conciliada'), settlementsWithStatus('atrasada')]
  const differences = settlements.flatMap(salesDifference)

  const movements = money.movements.filter(scope.matchesInPeriod)
  // A movement with a source is identified unless that source was rejected, which is checked by
  // object identity. Without a source, only descriptions that start with "Liquidación" count as
  // payouts, so other movements stay out of the list.
  const isUnidentifiedPayout = ({ source, description }: BankMovement) =>
    source ? rejected.has(source) : description.startsWith('Liquidación')

  // The totals in `liquidaciones` stay in cents, while the amounts in `detalle` are converted to
  // units. `neto0` counts movements and not matches: each match is a credit plus its reversal, so
  // two matches give 4.
  return {
    periodo: scope.periodToShow(settlements),
    banco: { movimientos: movements.length },
    ventas: { liquidaciones_revisadas: settlements.length, con_diferencia: differences.length },
    liquidaciones: {
      total: settlements.length,
      conciliadas: credited.length,
      pendientes_de_acreditar: late.length,
      importe: sumNetCents(settlements),
      importe_conciliado: sumNetCents(credited),
      importe_pendiente: sumNetCents(settlementsWithStatus(...AWAITED_STATUSES)),
    },
    detalle: {
      pendientes: late.map((settlement) => ({
        plataforma: settlement.terminal.processor.name,
        liquidacion: settlement.number,
        banco: settlement.terminal.account.bank,
        fecha_pago: settlement.payday,
        neto: centsToUnits(payoutCents(settlement)),
        dias: daysBetween(settlement.payday, scope.today),
      })),
      sin_identificar: movements.filter(isUnidentifiedPayout).map(({ account, date, description, cents }) => ({
        banco: account.bank,
        fecha: date,
        descripcion: description,
        importe: centsToUnits(cents ?? 0),
      })),
      ventas_con_diferencia: differences,
    },
    neto0: 2 * countMatches('neto0'),
    facturas_pagadas: countMatches('factura_debito'),
  }
}
