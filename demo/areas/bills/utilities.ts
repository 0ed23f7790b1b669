/*
 * Reports on unpaid bills of the class 'servicio_publico': totals by provider, a summary by state
 * and a searchable list. All three views start from unpaidUtilityBills, which keeps their totals
 * consistent. The due states of the other bill views are reduced here to four, through
 * utilityBillStateOf.
 */
import type {
  BillDueState,
  UtilityBill,
  UtilityBillList,
  UtilityProviderTotals,
  UtilityState,
  UtilitySummary,
} from '#core/api/billRecords.ts'
import { isBillPaid } from '../../company/trade/calculations.ts'
import type { Bill } from '../../company/trade/transactions.ts'
import { pageOf } from '../../routes/pageOf.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { centsToUnits } from '../../routes/units.ts'
import { billsOf, dueStateOf, sumBills } from './billViews.ts'

/**
 * Today and the coming week become one state. 'pagada' and 'sin_dato' have no entry, so the lookup
 * falls back to 'sin_dato'.
 */
const STATES: Partial<Record<BillDueState, UtilityState>> = {
  vencida: 'vencida',
  hoy: 'por_vencer',
  semana: 'por_vencer',
  futura: 'vigente',
}

const utilityBillStateOf = (bill: Bill, { today }: Scope) => STATES[dueStateOf(bill, today)] ?? 'sin_dato'

const unpaidUtilityBills = (scope: Scope) =>
  billsOf(scope).filter((bill) => bill.class === 'servicio_publico' && !isBillPaid(bill))

/**
 * Groups by the provider object and not by its id, so bills of one provider must share the same
 * object to be counted in one line. The lines are sorted by name.
 */
export const unpaidTotalsByUtilityProvider = (scope: Scope): UtilityProviderTotals[] =>
  [...Map.groupBy(unpaidUtilityBills(scope), ({ provider }) => provider)]
    .map(([{ id, name }, own]) => ({ empresa: id, nombre: name, facturas: own.length, total: sumBills(own) }))
    .sort((a, b) => a.nombre.localeCompare(b.nombre))

export function utilitySummary(scope: Scope): UtilitySummary {
  const bills = unpaidUtilityBills(scope)
  // A bill has exactly one of the four states, so the four counts add up to facturas.
  function totalWithState(state: UtilityState) {
    const own = bills.filter((bill) => utilityBillStateOf(bill, scope) === state)
    return { n: own.length, total: sumBills(own) }
  }
  return {
    facturas: bills.length,
    total: sumBills(bills),
    vencidas: totalWithState('vencida'),
    por_vencer: totalWithState('por_vencer'),
    vigentes: totalWithState('vigente'),
    sin_dato: totalWithState('sin_dato'),
    por_empresa: unpaidTotalsByUtilityProvider(scope),
  }
}

/** Returns the unpaid utility bills, earliest due date first. */
export function utilityBills(scope: Scope): UtilityBillList {
  const { empresa, estado, texto } = scope.filters
  // The state filter compares the reduced state, which exists only on the converted rows, so
  // filtering comes after the conversion.
  const bills = unpaidUtilityBills(scope)
    .map(
      (bill): UtilityBill => ({
        empresa: bill.provider.id,
        nombre: bill.provider.name,
        numero: bill.number,
        cliente: bill.clientNumber,
        emision: bill.date,
        vencimiento: bill.due,
        estado: utilityBillStateOf(bill, scope),
        total: centsToUnits(bill.totalCents),
      }),
    )
    .filter((bill) => (!empresa || bill.empresa === empresa) && (!estado || bill.estado === estado))
  // Only the text comes from the request; the order is fixed, and no page number or limit is
  // passed on.
  const { rows, total } = pageOf(
    bills,
    { buscar: texto, orden: 'due', dir: 'asc' },
    {
      search: ({ nombre, numero, cliente }) => [nombre, numero, cliente],
      sorts: { due: ({ vencimiento }) => vencimiento },
    },
  )
  return { facturas: rows, total }
}
