import type { NamedGroup } from '#core/api/analyticRecords.ts'
import type {
  BankCreditStatus,
  SettlementMonthRow,
  SettlementStatus,
  SettlementsSummary,
  SettlementsWorkspaceData,
} from '#core/api/settlementRecords.ts'
import { monthOf } from '#locale/calendar.ts'
import { AWAITED_STATUSES, sumDeductedCents } from '../../company/money/calculations.ts'
import type { Settlement, Terminal } from '../../company/money/records.ts'
import { groupAndSortByKey, sortNewestFirst } from '../../company/sums.ts'
import { rejectRequest } from '../../demo.ts'
import { pageOf } from '../../routes/pageOf.ts'
import { periodOfLastMonths } from '../../routes/periods.ts'
import { requirePermission } from '../../routes/requirePermission.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { maySeeCosts, percent } from '../cardSales/figures.ts'
import { settlementAlerts } from './alerts.ts'
import {
  createVisibleStatusLookup,
  maySeeBankData,
  settlementsOf,
  settlementTotals,
  sumNetAmounts,
  unexplainedDifference,
} from './figures.ts'
import { settlementRow } from './settlementViews.ts'

const TREND_MONTHS = 12

const STATUS_FILTERS: Record<SettlementStatus, (one: Settlement, bank: BankCreditStatus | null) => boolean> = {
  todas: () => true,
  conciliadas: (_, bank) => bank === 'conciliada',
  pendientes: (_, bank) => bank !== null && AWAITED_STATUSES.includes(bank),
  con_diferencia: (one) => unexplainedDifference(one) !== 0,
  sin_neto: ({ netCents }) => netCents === null,
}

export const SETTLEMENT_LIST_OPTIONS = {
  size: 60,
  search: ({ number, terminal: { store, card, processor, account } }: Settlement) => [
    number,
    store.name,
    card,
    processor.name,
    account.bank,
  ],
  sorts: {
    fecha: (settlement: Settlement) => Date.parse(settlement.payday),
    plataforma: (settlement: Settlement) => settlement.terminal.processor.name,
    bruto: (settlement: Settlement) => settlement.grossCents,
    descuento: sumDeductedCents,
    alicuota: (settlement: Settlement) => percent(sumDeductedCents(settlement), settlement.grossCents),
    neto: (settlement: Settlement) => settlement.netCents,
  },
}

type StatusFilter = (status: SettlementStatus, settlements: Settlement[]) => Settlement[]

const settlementsInPeriod = (scope: Scope) => settlementsOf(scope).filter(scope.matchesInPeriod)

/**
 * Returns the requested status. Filtering or sorting by hidden data would reveal it, so both need the permission to see
 * the data.
 */
function parseStatus({ filters: { estado, orden }, session }: Scope) {
  const status = estado || 'todas'
  if (!Object.hasOwn(STATUS_FILTERS, status)) rejectRequest(400, 'Ese estado no existe.')
  if (status === 'conciliadas' || status === 'pendientes') requirePermission(session, 'ver_conciliacion')
  if (orden === 'descuento' || orden === 'alicuota') requirePermission(session, 'ver_impuestos')
  return status as SettlementStatus
}

function settlementsSummary(scope: Scope, all: Settlement[], filterByStatus: StatusFilter): SettlementsSummary {
  const totals = settlementTotals(scope, all)
  const ofGross = (amount: number | null) => amount && percent(amount, totals.bruto_liquidado ?? 0)
  const ofBank = (figure: number | null) => (maySeeBankData(scope) ? figure : null)
  const [matched, pending] = [filterByStatus('conciliadas', all), filterByStatus('pendientes', all)]
  return {
    ...totals,
    pct_neto_bruto: ofGross(totals.neto_liquidado),
    comisiones_pct: ofGross(totals.comisiones),
    impuestos_pct: ofGross(totals.impuestos),
    sin_importe: filterByStatus('sin_neto', all).length,
    con_diferencia: filterByStatus('con_diferencia', all).length,
    conciliadas: ofBank(matched.length),
    conciliadas_neto: sumNetAmounts(matched),
    pendientes_banco: ofBank(pending.length),
    pendientes_neto: sumNetAmounts(pending),
    porcentaje_conciliado: ofBank(percent(matched.length, all.length)),
    puede_ver_impuestos: maySeeCosts(scope),
    puede_ver_conciliacion: maySeeBankData(scope),
    anterior: scope.previous && settlementTotals(scope, settlementsInPeriod(scope.withPeriod(scope.previous))),
  }
}

export function monthRow(scope: Scope, mes: string, settlements: Settlement[]): SettlementMonthRow {
  const {
    bruto_liquidado: bruto,
    neto_liquidado: neto,
    total_descontado: descuentos,
    ...rest
  } = settlementTotals(scope, settlements)
  return { mes, bruto, neto, descuentos, ...rest }
}

export const sortLatestFirst = (settlements: Settlement[]) => sortNewestFirst(settlements, ({ payday }) => payday)

export function breakdownsOf(scope: Scope, settlements: Settlement[]) {
  const bankOf = createVisibleStatusLookup(scope)
  const groups = (toGroup: (terminal: Terminal) => NamedGroup) =>
    groupAndSortByKey(settlements, ({ terminal }) => toGroup(terminal).clave).map(([, own]) => ({
      ...toGroup((own[0] as Settlement).terminal),
      ...settlementTotals(scope, own),
      conciliadas: maySeeBankData(scope)
        ? own.filter((settlement) => bankOf(settlement) === 'conciliada').length
        : null,
    }))
  return {
    por_sucursal: groups(({ store }) => ({ clave: store.id, nombre: store.name })),
    por_tarjeta: groups(({ card }) => ({ clave: card, nombre: card })),
    por_plataforma: groups(({ processor }) => ({ clave: processor.platform, nombre: processor.name })),
  }
}

/**
 * Returns the data of the settlements workspace. The summary and the alerts include every status, so that the status
 * tabs keep their counts. The search applies only to the list's rows.
 */
export function settlementsWorkspace(scope: Scope): SettlementsWorkspaceData {
  const status = parseStatus(scope)
  const bankOf = createVisibleStatusLookup(scope)
  const withStatus: StatusFilter = (wanted, settlements) =>
    settlements.filter((settlement) => STATUS_FILTERS[wanted](settlement, bankOf(settlement)))
  const all = settlementsInPeriod(scope)
  const [chosen, periodo] = [withStatus(status, all), scope.periodToShow(all)]
  const late = all.filter((settlement) => bankOf(settlement) === 'atrasada')
  const year = scope.withPeriod(periodOfLastMonths(periodo.hasta, TREND_MONTHS))
  const dayOf = (settlement: Settlement) => scope.dayOf(settlement) ?? settlement.payday
  const months = groupAndSortByKey(withStatus(status, settlementsInPeriod(year)), (settlement) =>
    monthOf(dayOf(settlement)),
  )
  const { rows, page, pages, total } = pageOf(sortLatestFirst(chosen), scope.filters, SETTLEMENT_LIST_OPTIONS)

  return {
    periodo,
    resumen: settlementsSummary(scope, all, withStatus),
    alertas: settlementAlerts(all, late),
    ...breakdownsOf(scope, chosen),
    por_dia: groupAndSortByKey(chosen, dayOf).map(([fecha, own]) => ({ fecha, ...settlementTotals(scope, own) })),
    evolucion: months.map(([mes, own]) => monthRow(scope, mes, own)),
    filas: rows.map((row) => settlementRow(scope, row, bankOf(row))),
    pagina: page,
    total_paginas: pages,
    total_filas: total,
  }
}
