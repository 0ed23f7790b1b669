/*
 * Turns stored card sales into the records that the client receives, as a short summary, a list
 * row or a full detail. Each form extends the one before, so a field added to the summary also
 * appears in the rows, in the detail and among its siblings. Costs go through the permission check
 * in the figures module, and cents become units here.
 */
import type { CardSaleRow, SaleDetailRecord, SaleSiblingRow } from '#core/api/cardSaleRecords.ts'
import { companyOf } from '../../company/company.ts'
import type { CardSale } from '../../company/money/records.ts'
import { rejectRequest } from '../../demo.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { centsToUnits } from '../../routes/units.ts'
import { financingCosts, isFinanced, maySeeCosts } from './figures.ts'

export const cardSalesOf = ({ session, demo }: Scope) => companyOf(session.organization, demo).money.cardSales

export const saleSummary = (sale: CardSale): SaleSiblingRow => ({
  ext_id: sale.id,
  cupon: sale.coupon,
  fecha: sale.date,
  tarjeta: sale.terminal.card,
  cuotas: sale.installments,
  bruto: centsToUnits(sale.grossCents),
})

/**
 * Takes the rate from `financingCosts` with a list of one sale, so a user without the permission
 * gets null here too. `platform` and `ext_id` together are what `saleDetail` needs to find the
 * sale again.
 */
export function saleRow(scope: Scope, sale: CardSale): CardSaleRow {
  const { processor, store, number } = sale.terminal
  return {
    ...saleSummary(sale),
    platform: processor.platform,
    plataforma_nombre: processor.name,
    fecha_pago: sale.payday,
    terminal: number,
    comercio: store.name,
    comprobante: null,
    lote: sale.batch,
    autorizacion: sale.authorization,
    liquidada: sale.settlement !== null,
    alicuota_financiacion: financingCosts(scope, [sale]).alicuota_financiacion,
  }
}

/** Returns the sale with this `platform` and `ext_id`, whatever its date. */
export function saleDetail(scope: Scope): SaleDetailRecord {
  const { platform, ext_id } = scope.filters
  // Compares both values, so an id that occurs on two platforms still leads to the right sale.
  const sale = cardSalesOf(scope).find(({ id, terminal }) => id === ext_id && terminal.processor.platform === platform)
  // A sale outside the scope gets the same 404 as one that does not exist. `matches` is used here
  // instead of `matchesInPeriod`, which the workspace uses.
  if (!sale || !scope.matches(sale)) return rejectRequest(404, 'No encontramos esa operación.')
  const { settlement, campaignCents } = sale
  // Compares by reference, so the settlement has to hold the same sale objects as the company's
  // list. A sale without a settlement has no siblings.
  const others = settlement?.sales.filter((other) => other !== sale) ?? []
  return {
    ...saleRow(scope, sale),
    ...financingCosts(scope, [sale]),
    tipo_plan: isFinanced(sale) ? 'Sin interés' : null,
    puede_ver_impuestos: maySeeCosts(scope),
    liquidacion: settlement && {
      comprobante: settlement.number,
      ext_id: settlement.id,
      fecha: settlement.payday,
      bruto: centsToUnits(settlement.grossCents),
      neto: centsToUnits(settlement.netCents),
    },
    hermanas: others.map(saleSummary),
    hermanas_cantidad: others.length,
    campana: campaignCents !== null,
    cargo_campana: maySeeCosts(scope) ? centsToUnits(campaignCents) : null,
    // The processors pay all installments at once.
    cuota: null,
  }
}
