import {
  type CollectionsWorkspaceData,
  PAYOUT_FILTERS,
  type PayoutFilter,
  type PayoutRow,
} from '#core/api/collectionRecords.ts'
import type { BankCreditStatus } from '#core/api/settlementRecords.ts'
import { monthOf, monthRange } from '#locale/calendar.ts'
import type { Settlement } from '../../company/money/records.ts'
import { groupAndSortByKey } from '../../company/sums.ts'
import { rejectRequest } from '../../demo.ts'
import { pageOf } from '../../routes/pageOf.ts'
import { periodOfLastMonths } from '../../routes/periods.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { createBankStatusLookup } from '../cardReconciliation/matches.ts'
import { maySeeCosts, percent } from '../cardSales/figures.ts'
import { createVisibleStatusLookup, maySeeBankData, settlementsOf } from '../settlements/figures.ts'
import { settlementRow } from '../settlements/settlementViews.ts'
import { breakdownsOf, monthRow, SETTLEMENT_LIST_OPTIONS, sortLatestFirst } from '../settlements/workspace.ts'
import { requestedMonth } from '../treasury/months.ts'
import { payoutCalendar, payoutStatus, recentPayouts } from '../treasury/payouts.ts'
import { payoutAlerts } from './alerts.ts'

const TREND_MONTHS = 6

/** The columns by which the list can be sorted, without the deductions, which not every user may see. */
const { descuento: _deducted, alicuota: _rate, ...SORTS } = SETTLEMENT_LIST_OPTIONS.sorts

const FILTERS: Record<PayoutFilter, (bank: BankCreditStatus, one: Settlement) => boolean> = {
  todas: () => true,
  atrasadas: (bank) => bank === 'atrasada',
  sin_cruzar: (bank) => bank === 'sin_cruzar',
  en_espera: (bank) => bank === 'pendiente',
  acreditadas: (bank) => bank === 'conciliada',
  sin_banco: (bank) => bank === 'sin_banco',
  sin_neto: (_, { netCents }) => netCents === null,
}

/** Returns the payouts of the requested period or month, or else the recent payouts, like the status widget. */
function requestedPayouts(scope: Scope) {
  const { periodo, desde, hasta, mes } = scope.filters
  if (periodo || desde || hasta) return settlementsOf(scope).filter(scope.matchesInPeriod)
  return mes
    ? settlementsOf(scope).filter(scope.withPeriod(monthRange(requestedMonth(scope))).matchesInPeriod)
    : recentPayouts(scope)
}

function payoutRow(scope: Scope, settlement: Settlement, status: BankCreditStatus | null): PayoutRow {
  const row = settlementRow(scope, settlement, status)
  return { ...row, banco_acreditado: row.fecha_acreditacion && row.banco }
}

/** Returns the totals of six whole months, up to the month that the calendar shows. */
function monthlyTrend(scope: Scope) {
  const months = scope.withPeriod(periodOfLastMonths(monthRange(requestedMonth(scope)).hasta, TREND_MONTHS))
  const byMonth = groupAndSortByKey(settlementsOf(scope).filter(months.matchesInPeriod), (settlement) =>
    monthOf(scope.dayOf(settlement) ?? settlement.payday),
  )
  return byMonth.map(([mes, own]) => monthRow(scope, mes, own))
}

/**
 * Returns the data of the collections workspace. The status filter and the search apply only to the list's rows. The
 * next payouts do not depend on the period.
 */
export function collectionsWorkspace(scope: Scope): CollectionsWorkspaceData {
  const requestedFilter = scope.filters.estado || 'todas'
  const filter = PAYOUT_FILTERS.find((name) => name === requestedFilter) ?? rejectRequest(400, 'Ese estado no existe.')
  const [statusOf, shownStatusOf] = [createBankStatusLookup(scope), createVisibleStatusLookup(scope)]
  const all = requestedPayouts(scope)
  const payoutsMatching = (wanted: PayoutFilter) => all.filter((payout) => FILTERS[wanted](statusOf(payout), payout))
  const { rows, page, pages, total } = pageOf(sortLatestFirst(payoutsMatching(filter)), scope.filters, {
    ...SETTLEMENT_LIST_OPTIONS,
    sorts: SORTS,
  })
  return {
    estado: { ...payoutStatus(scope, all), proximos: payoutStatus(scope).proximos },
    resumen: {
      puede_ver_impuestos: maySeeCosts(scope),
      puede_ver_conciliacion: maySeeBankData(scope),
      porcentaje_conciliado: maySeeBankData(scope) ? percent(payoutsMatching('acreditadas').length, all.length) : null,
    },
    alertas: payoutAlerts(payoutsMatching),
    calendario: payoutCalendar(scope),
    ...breakdownsOf(scope, all),
    evolucion: monthlyTrend(scope),
    filas: rows.map((row) => payoutRow(scope, row, shownStatusOf(row))),
    pagina: page,
    total_paginas: pages,
    total_filas: total,
  }
}
