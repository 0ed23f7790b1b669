import type {
  BillDueState,
  UtilityBill,
  UtilityBillList,
  UtilityProviderTotals,
  UtilityState,
  UtilitySummary,
} from '#core/api/billRecords.ts'
import { isPaid } from '../../company/trade/calculations.ts'
import type { Bill } from '../../company/trade/transactions.ts'
import { pageOf } from '../../routes/pageOf.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { centsToUnits } from '../../routes/units.ts'
import { amountOf, billsOf, stateOfBill } from './billViews.ts'

const STATES: Partial<Record<BillDueState, UtilityState>> = {
  vencida: 'vencida',
  hoy: 'por_vencer',
  semana: 'por_vencer',
  futura: 'vigente',
}

const stateOf = (bill: Bill, { today }: Scope) => STATES[stateOfBill(bill, today)] ?? 'sin_dato'

const unpaidUtilities = (scope: Scope) =>
  billsOf(scope).filter((bill) => bill.class === 'servicio_publico' && !isPaid(bill))

export const utilityProviders = (scope: Scope): UtilityProviderTotals[] =>
  [...Map.groupBy(unpaidUtilities(scope), ({ provider }) => provider)]
    .map(([{ id, name }, own]) => ({ empresa: id, nombre: name, facturas: own.length, total: amountOf(own) }))
    .sort((a, b) => a.nombre.localeCompare(b.nombre))

export function utilitySummary(scope: Scope): UtilitySummary {
  const bills = unpaidUtilities(scope)
  function having(state: UtilityState) {
    const own = bills.filter((bill) => stateOf(bill, scope) === state)
    return { n: own.length, total: amountOf(own) }
  }
  return {
    facturas: bills.length,
    total: amountOf(bills),
    vencidas: having('vencida'),
    por_vencer: having('por_vencer'),
    vigentes: having('vigente'),
    sin_dato: having('sin_dato'),
    por_empresa: utilityProviders(scope),
  }
}

/** Returns the unpaid utility bills, earliest due date first. */
export function utilityBills(scope: Scope): UtilityBillList {
  const { empresa, estado, texto } = scope.filters
  const bills = unpaidUtilities(scope)
    .map(
      (bill): UtilityBill => ({
        empresa: bill.provider.id,
        nombre: bill.provider.name,
        numero: bill.number,
        cliente: bill.clientNumber,
        emision: bill.date,
        vencimiento: bill.due,
        estado: stateOf(bill, scope),
        total: centsToUnits(bill.totalCents),
      }),
    )
    .filter((bill) => (!empresa || bill.empresa === empresa) && (!estado || bill.estado === estado))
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
