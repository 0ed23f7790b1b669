import {
  type CollectionsWorkspaceData,
  PAYOUT_FILTERS,
  type PayoutFilter,
  type PayoutRow,
} from '#core/api/collectionRecords.ts'
import type { BankCreditStatus } from '#core/api/settlementRecords.ts'
import { monthOf, monthRange } from '#locale/calendar.ts'
import type { Settlement } from '../../company/money/records.ts'
import { groupedBy } from '../../company/sums.ts'
import { rejectRequest } from '../../demo.ts'
import { pageOf } from '../../routes/pageOf.ts'
import { lastMonths } from '../../routes/periods.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { createBankStatusLookup } from '../cardReconciliation/matches.ts'
import { percent, seesCosts } from '../cardSales/figures.ts'
import { createVisibleStatusLookup, seesBankData, settlementsOf } from '../settlements/figures.ts'
import { settlementRow } from '../settlements/settlementViews.ts'
import { breakdownsOf, LISTING, latestFirst, monthRow } from '../settlements/workspace.ts'
import { requestedMonth } from '../treasury/months.ts'
import { payoutCalendar, payoutStatus, recentPayouts } from '../treasury/payouts.ts'
import { payoutAlerts } from './alerts.ts'

const TREND_MONTHS = 6

/** Leave out sorting by deductions, which not every user may see. */
const { descuento: _deducted, alicuota: _rate, ...SORTS } = LISTING.sorts

const FILTERS: Record<PayoutFilter, (bank: BankCreditStatus, one: Settlement) => boolean> = {
  todas: () => true,
  atrasadas: (bank) => bank === 'atrasada',
  sin_cruzar: (bank) => bank === 'sin_cruzar',
  en_espera: (bank) => bank === 'pendiente',
  acreditadas: (bank) => bank === 'conciliada',
  sin_banco: (bank) => bank === 'sin_banco',
  sin_neto: (_, { netCents }) => netCents === null,
}

/** Returns the payouts of the period or the month. Without either, they are the same as in the status widget. */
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

/** Returns six whole months, up to the one in the calendar. */
function monthlyTrend(scope: Scope) {
  const months = scope.withPeriod(lastMonths(monthRange(requestedMonth(scope)).hasta, TREND_MONTHS))
  const byMonth = groupedBy(settlementsOf(scope).filter(months.matchesInPeriod), (settlement) =>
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
  const { rows, page, pages, total } = pageOf(latestFirst(payoutsMatching(filter)), scope.filters, {
    ...LISTING,
    sorts: SORTS,
  })
  return {
    estado: { ...payoutStatus(scope, all), proximos: payoutStatus(scope).proximos },
    resumen: {
      puede_ver_impuestos: seesCosts(scope),
      puede_ver_conciliacion: seesBankData(scope),
      porcentaje_conciliado: seesBankData(scope) ? percent(payoutsMatching('acreditadas').length, all.length) : null,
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
