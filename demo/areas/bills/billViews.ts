/*
 * Turns bills into the rows and the detail that the API returns, and holds the helpers that the
 * utilities and workspace views share. billsOf selects by scope without looking at dates, so
 * callers apply a period themselves. billRow converts cents to units and works out the due state
 * for a given day; billDetail starts from that row and adds the lines and the bank debit.
 */
import type { BillDueState, ReceivedBillDetail, ReceivedBillRow } from '#core/api/billRecords.ts'
import { daysBetween } from '#locale/calendar.ts'
import { companyOf } from '../../company/company.ts'
import { movementOf } from '../../company/money/calculations.ts'
import { isBillPaid } from '../../company/trade/calculations.ts'
import type { Bill } from '../../company/trade/transactions.ts'
import { rejectRequest } from '../../demo.ts'
import { factFromBill } from '../../figures/facts.ts'
import { dueState } from '../../figures/tables.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { centsToUnits, sumInUnits } from '../../routes/units.ts'

const FAMILY_LABELS = { cargo: null, iva: 'Impuesto nacional', iibb: 'Impuesto provincial', tasa: 'Tasa municipal' }
const CLASS_LABELS = {
  servicio_publico: 'Servicio público',
  alquiler: 'Alquiler',
  flete: 'Flete',
  software: 'Software',
}

/** Returns the bills of the scope, whatever their date. */
export const billsOf = (scope: Scope) =>
  companyOf(scope.session.organization, scope.demo).trade.bills.filter(scope.matches)

/**
 * A bill for which dueState gives no result counts as 'sin_dato', so callers always get a state.
 */
export const dueStateOf = (bill: Bill, today: string): BillDueState => dueState(factFromBill(bill), today) ?? 'sin_dato'

export const sumBills = (bills: Bill[]) => sumInUnits(bills.map(({ totalCents }) => totalCents))

/**
 * Days to the due date are negative once it has passed: on 18 June, a bill due on the 25th gives 7
 * and one due on the 16th gives -2. Without a due date the field is null.
 */
export const billRow = (bill: Bill, today: string): ReceivedBillRow => ({
  platform: bill.provider.id,
  ext_id: bill.id,
  plataforma_nombre: bill.provider.name,
  numero: bill.number,
  estado: dueStateOf(bill, today),
  dias_para_vencer: bill.due ? daysBetween(today, bill.due) : null,
  vencimiento: bill.due,
  fecha: bill.date,
  cliente: bill.clientNumber,
  comercio: bill.store?.name ?? null,
  moneda: bill.currency,
  total: centsToUnits(bill.totalCents),
  pagada: isBillPaid(bill),
})

export function billDetail(scope: Scope): ReceivedBillDetail {
  const { platform, ext_id } = scope.filters
  // Both the id and the provider must match. A bill outside the user's scope gets the same 404 as
  // one that doesn't exist, and so does a request without these filters.
  const bill =
    billsOf(scope).find(({ id, provider }) => id === ext_id && provider.id === platform) ??
    rejectRequest(404, 'No encontramos esa factura.')
  const debit = movementOf(companyOf(scope.session.organization, scope.demo), bill)
  // Rates are stored in hundredths of a percent, so 2100 becomes 21. A province is given only for
  // 'iibb' lines. The debit is negative in the bank's movements and is shown as a positive
  // payment; a null amount stays null.
  return {
    ...billRow(bill, scope.today),
    tipo: 'Factura A',
    emisor_cuit: bill.provider.taxId,
    domicilio: null,
    periodo_desde: bill.period?.from ?? null,
    periodo_hasta: bill.period?.to ?? null,
    lineas: bill.lines.map(({ description, family, rateBp, cents }) => ({
      descripcion: description,
      familia: FAMILY_LABELS[family],
      jurisdiccion: (family === 'iibb' && bill.store?.province) || null,
      alicuota: rateBp === null ? null : rateBp / 100,
      importe: centsToUnits(cents),
    })),
    pago_banco: debit && {
      banco: debit.account.bank,
      fecha: debit.date,
      importe: centsToUnits(debit.cents && -debit.cents),
      descripcion: debit.description,
    },
    extra: { tipo_de_gasto: CLASS_LABELS[bill.class], sucursal: bill.store?.name ?? null },
  }
}
