/*
 * Builds the workspace of received bills: totals by currency, alerts, groups, a monthly trend, an
 * agenda and one page of rows. billsWorkspace narrows the bills step by step, by class, by period
 * and then by the active currency, and gives each part the selection it needs. Nearly all amounts
 * come from billTotals, so tiles, groups and trend follow the same rules. The status filter is
 * applied last and affects only the rows.
 */
import { hasPermission } from '#core/access.ts'
import type { WorkspaceAlert } from '#core/api/analyticRecords.ts'
import type { BillDueState, BillStatus, InvoicesWorkspaceData, ReceivedBillRow } from '#core/api/billRecords.ts'
import { addMonths, monthOf } from '#locale/calendar.ts'
import { isBillPaid } from '../../company/trade/calculations.ts'
import type { Bill } from '../../company/trade/transactions.ts'
import { rejectRequest } from '../../demo.ts'
import { factFromBill } from '../../figures/facts.ts'
import { pageOf } from '../../routes/pageOf.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { dueAgenda } from '../treasury/dueDates.ts'
import { billRow, billsOf, dueStateOf, sumBills } from './billViews.ts'

const TREND_MONTHS = 6
/**
 * The position is the sort value: 'pagada' gives 0 and 'vencida' gives 5, so a descending sort
 * puts overdue bills first. A state missing here would give -1.
 */
const LEAST_URGENT_FIRST: BillDueState[] = ['pagada', 'sin_dato', 'futura', 'semana', 'hoy', 'vencida']
const NAME_LIST_FORMAT = new Intl.ListFormat('es')

/**
 * The keys are also the values that a request may send as estado. The filters can overlap: an
 * overdue bill without an amount matches 'impagas', 'vencidas' and 'sin_importe'.
 */
const STATUS_FILTERS: Record<BillStatus, (state: BillDueState, bill: Bill) => boolean> = {
  todas: () => true,
  impagas: (state) => state !== 'pagada',
  vencidas: (state) => state === 'vencida',
  por_vencer: (state) => state === 'hoy' || state === 'semana',
  vigentes: (state) => state === 'futura',
  pagadas: (state) => state === 'pagada',
  sin_vencimiento: (state) => state === 'sin_dato',
  sin_importe: (_, { totalCents }) => totalCents === null,
}

/**
 * The first item of each entry must be a key of STATUS_FILTERS, because it selects the bills as
 * well as naming the alert.
 */
const ALERTS = [
  ['vencidas', 'alerta', 'Pagos atrasados', 'Ya pasó el vencimiento'],
  ['por_vencer', 'aviso', 'Para pagar esta semana', 'De hoy a siete días'],
  ['sin_vencimiento', 'aviso', 'Sin fecha de vencimiento', 'No aparecen en la agenda'],
  ['sin_importe', 'aviso', 'Sin importe', 'No se suman a los totales'],
] as const

const LIST_OPTIONS = {
  search: (row: ReceivedBillRow) => [row.plataforma_nombre, row.numero, row.cliente, row.comercio],
  sorts: {
    // Sorts by urgency, as the names of the states have no useful alphabetical order.
    estado: (row) => LEAST_URGENT_FIRST.indexOf(row.estado),
    vencimiento: (row) => row.vencimiento,
    proveedor: (row) => row.plataforma_nombre,
    fecha: (row) => row.fecha,
    total: (row) => row.total,
  } satisfies Record<string, (row: ReceivedBillRow) => unknown>,
}

const filterBillsByStatus = (status: BillStatus, bills: Bill[], { today }: Scope) =>
  bills.filter((bill) => STATUS_FILTERS[status](dueStateOf(bill, today), bill))

/**
 * The period limits only the billed amount. Unpaid, overdue and paid totals cover all bills passed
 * in, so the caller decides which paid bills count. Overdue and soon due amounts are also part of
 * pendiente and must not be added to it.
 */
function billTotals(bills: Bill[], scope: Scope) {
  const [billed, unpaid, paid] = [
    bills.filter(scope.matchesInPeriod),
    filterBillsByStatus('impagas', bills, scope),
    filterBillsByStatus('pagadas', bills, scope),
  ]
  const [overdue, dueSoon] = [
    filterBillsByStatus('vencidas', bills, scope),
    filterBillsByStatus('por_vencer', bills, scope),
  ]
  return {
    pendiente: sumBills(unpaid),
    pendiente_n: unpaid.length,
    vencidas: sumBills(overdue),
    vencidas_n: overdue.length,
    por_vencer_7d: sumBills(dueSoon),
    por_vencer_7d_n: dueSoon.length,
    facturado: sumBills(billed),
    facturado_n: billed.length,
    pagadas: sumBills(paid),
    pagadas_n: paid.length,
    facturas: bills.length,
  }
}

const billAlerts = (bills: Bill[], scope: Scope, moneda: string): WorkspaceAlert[] =>
  ALERTS.flatMap(([tipo, tono, titulo, reason]) => {
    const own = filterBillsByStatus(tipo, bills, scope)
    // The set names each provider once: two bills from A and one from B give "A y B".
    const detalle = `${reason}: ${NAME_LIST_FORMAT.format(new Set(own.map(({ provider }) => provider.name)))}.`
    return own.length ? { tipo, tono, titulo, detalle, moneda, cantidad: own.length, importe: sumBills(own) } : []
  })

/** Groups the bills, largest debt first. */
function groupBills(bills: Bill[], by: 'provider' | 'store', scope: Scope, moneda: string) {
  // Bills without a store share one group, with the key '__none__'. A group whose pending amount
  // is null is sorted as if it owed nothing.
  return [...Map.groupBy(bills, (bill) => bill[by])]
    .map(([group, own]) => ({
      clave: group?.id ?? '__none__',
      nombre: group?.name ?? 'Sin sucursal',
      moneda,
      ...billTotals(own, scope),
    }))
    .sort((a, b) => (b.pendiente ?? 0) - (a.pendiente ?? 0))
}

function monthlyTrend(bills: Bill[], scope: Scope, moneda: string) {
  // The current month counts as one of the six: in June the shift is -5, so the trend starts in
  // January.
  const first = addMonths(monthOf(scope.today), 1 - TREND_MONTHS)
  // Months without bills get no entry. The period is lifted because it would otherwise cut the
  // billed amount of months outside the requested dates.
  return [...Map.groupBy(bills, ({ date }) => monthOf(date))]
    .filter(([mes]) => mes >= first)
    .map(([mes, own]) => ({ mes, moneda, ...billTotals(own, scope.withPeriod(null)) }))
}

export function billsWorkspace(scope: Scope): InvoicesWorkspaceData {
  const { clase = 'todas', estado = 'todas', moneda: requestedCurrency } = scope.filters
  // Checks own keys only, so a name such as 'toString' is refused too. The cast to BillStatus
  // further down depends on this check.
  if (!Object.hasOwn(STATUS_FILTERS, estado)) rejectRequest(400, 'Ese estado no existe.')
  const all = billsOf(scope).filter((bill) => clase === 'todas' || bill.class === clase)
  // Unpaid bills stay listed whatever their date, so a debt can't disappear by choosing another
  // period. Paid ones must fall within it.
  const isListed = (bill: Bill) => scope.matchesInPeriod(bill) || !isBillPaid(bill)

  const monedas = [...Map.groupBy(all.filter(isListed), ({ currency }) => currency)]
    .map(([moneda, own]) => ({ moneda, ...billTotals(own, scope) }))
    .sort((a, b) => a.moneda.localeCompare(b.moneda))
  // The requested currency counts only if it has listed bills. A request for EUR with bills in ARS
  // and USD shows ARS, the first by name. With no bills at all, the requested currency is kept, or
  // 'ARS' if there is none.
  const active =
    (monedas.find(({ moneda }) => moneda === requestedCurrency) ?? monedas[0])?.moneda ?? requestedCurrency ?? 'ARS'
  // The trend and the agenda use this wider selection, which still has paid bills from outside the
  // period.
  const inActiveCurrency = all.filter(({ currency }) => currency === active)
  const listed = inActiveCurrency.filter(isListed)
  const rows = filterBillsByStatus(estado as BillStatus, listed, scope).map((bill) => billRow(bill, scope.today))
  // The request's filters come last, so they replace the default order of earliest due date first.
  const page = pageOf(rows, { orden: 'vencimiento', dir: 'asc', ...scope.filters }, LIST_OPTIONS)

  return {
    clase,
    moneda_activa: active,
    monedas,
    alertas: billAlerts(listed, scope, active),
    por_proveedor: groupBills(listed, 'provider', scope, active),
    por_sucursal: groupBills(listed, 'store', scope, active),
    evolucion: monthlyTrend(inActiveCurrency, scope, active),
    agenda: dueAgenda(scope, inActiveCurrency.map(factFromBill)),
    filas: page.rows,
    pagina: page.page,
    total_paginas: page.pages,
    total_filas: page.total,
    puede_editar_marca: hasPermission(scope.session.user.access, 'editar_datos'),
  }
}
