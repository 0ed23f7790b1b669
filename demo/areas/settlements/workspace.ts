import type { NamedGroup } from '#core/api/analyticRecords.ts'
import type {
  BankCreditStatus,
  SettlementMonthRow,
  SettlementStatus,
  SettlementsSummary,
  SettlementsWorkspaceData,
} from '#core/api/settlementRecords.ts'
import { monthOf } from '#locale/calendar.ts'
import { AWAITED_STATUSES, deductedCents } from '../../company/money/calculations.ts'
import type { Settlement, Terminal } from '../../company/money/records.ts'
import { groupedBy, newestFirst } from '../../company/sums.ts'
import { rejectRequest } from '../../demo.ts'
import { pageOf } from '../../routes/pageOf.ts'
import { lastMonths } from '../../routes/periods.ts'
import { requirePermission } from '../../routes/requirePermission.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { percent, seesCosts } from '../cardSales/figures.ts'
import { settlementAlerts } from './alerts.ts'
import {
  closingDifference,
  createVisibleStatusLookup,
  seesBankData,
  settlementsOf,
  settlementTotals,
  sumNet,
} from './figures.ts'
import { settlementRow } from './settlementViews.ts'

const TREND_MONTHS = 12

const STATUS_FILTERS: Record<SettlementStatus, (one: Settlement, bank: BankCreditStatus | null) => boolean> = {
  todas: () => true,
  conciliadas: (_, bank) => bank === 'conciliada',
  pendientes: (_, bank) => bank !== null && AWAITED_STATUSES.includes(bank),
  con_diferencia: (one) => closingDifference(one) !== 0,
  sin_neto: ({ netCents }) => netCents === null,
}

export const LISTING = {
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
    descuento: deductedCents,
    alicuota: (settlement: Settlement) => percent(deductedCents(settlement), settlement.grossCents),
    neto: (settlement: Settlement) => settlement.netCents,
  },
}

type StatusFilter = (status: SettlementStatus, settlements: Settlement[]) => Settlement[]

const settlementsIn = (scope: Scope) => settlementsOf(scope).filter(scope.matchesInPeriod)

/** Returns the requested status. Filtering or sorting by an amount reveals it, so both need its permission. */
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
  const ofBank = (figure: number | null) => (seesBankData(scope) ? figure : null)
  const [matched, pending] = [filterByStatus('conciliadas', all), filterByStatus('pendientes', all)]
  return {
    ...totals,
    pct_neto_bruto: ofGross(totals.neto_liquidado),
    comisiones_pct: ofGross(totals.comisiones),
    impuestos_pct: ofGross(totals.impuestos),
    sin_importe: filterByStatus('sin_neto', all).length,
    con_diferencia: filterByStatus('con_diferencia', all).length,
    conciliadas: ofBank(matched.length),
    conciliadas_neto: sumNet(matched),
    pendientes_banco: ofBank(pending.length),
    pendientes_neto: sumNet(pending),
    porcentaje_conciliado: ofBank(percent(matched.length, all.length)),
    puede_ver_impuestos: seesCosts(scope),
    puede_ver_conciliacion: seesBankData(scope),
    anterior: scope.previous && settlementTotals(scope, settlementsIn(scope.withPeriod(scope.previous))),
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

export const latestFirst = (settlements: Settlement[]) => newestFirst(settlements, ({ payday }) => payday)

export function breakdownsOf(scope: Scope, settlements: Settlement[]) {
  const bankOf = createVisibleStatusLookup(scope)
  const groups = (toGroup: (terminal: Terminal) => NamedGroup) =>
    groupedBy(settlements, ({ terminal }) => toGroup(terminal).clave).map(([, own]) => ({
      ...toGroup((own[0] as Settlement).terminal),
      ...settlementTotals(scope, own),
      conciliadas: seesBankData(scope) ? own.filter((settlement) => bankOf(settlement) === 'conciliada').length : null,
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
  const all = settlementsIn(scope)
  const [chosen, periodo] = [withStatus(status, all), scope.periodToShow(all)]
  const late = all.filter((settlement) => bankOf(settlement) === 'atrasada')
  const year = scope.withPeriod(lastMonths(periodo.hasta, TREND_MONTHS))
  const dayOf = (settlement: Settlement) => scope.dayOf(settlement) ?? settlement.payday
  const months = groupedBy(withStatus(status, settlementsIn(year)), (settlement) => monthOf(dayOf(settlement)))
  const { rows, page, pages, total } = pageOf(latestFirst(chosen), scope.filters, LISTING)

  return {
    periodo,
    resumen: settlementsSummary(scope, all, withStatus),
    alertas: settlementAlerts(all, late),
    ...breakdownsOf(scope, chosen),
    por_dia: groupedBy(chosen, dayOf).map(([fecha, own]) => ({ fecha, ...settlementTotals(scope, own) })),
    evolucion: months.map(([mes, own]) => monthRow(scope, mes, own)),
    filas: rows.map((row) => settlementRow(scope, row, bankOf(row))),
    pagina: page,
    total_paginas: pages,
    total_filas: total,
  }
}
