/*
 * Works out the summary and the alerts of the promotions workspace from the promoted sales that it
 * is given. Both use the tests and sums of `figures.ts`, so they agree on which sales have a cost,
 * an unusual rate or a campaign. Costs become null for users who may not see them, while counts
 * and sales amounts stay visible.
 */
import type { WorkspaceAlert } from '#core/api/analyticRecords.ts'
import type { PromotionsSummary } from '#core/api/promotionRecords.ts'
import { sumGrossCents } from '../../company/money/calculations.ts'
import type { CardSale } from '../../company/money/records.ts'
import { sumOf } from '../../company/sums.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { centsToUnits } from '../../routes/units.ts'
import { isFinanced, maySeeCosts, percent } from '../cardSales/figures.ts'
import { cardSalesOf } from '../cardSales/saleViews.ts'
import {
  campaignCharge,
  centsAboveOfficialRate,
  hasFinancingCost,
  hasUnusualFinancingRate,
  hideCostWithoutPermission,
  isInCampaign,
  promotionTotals,
  sumVisibleCost,
} from './figures.ts'

/**
 * True for a sale in installments that came without a financing cost. Such sales count in the
 * amount sold but not in the rates.
 */
export const lacksFinancingCost = (sale: CardSale) => isFinanced(sale) && !hasFinancingCost(sale)

export function promotionsSummary(scope: Scope, sales: CardSale[], before: CardSale[]): PromotionsSummary {
  const [now, then, priced] = [
    promotionTotals(scope, sales),
    promotionTotals(scope, before),
    sales.filter(hasFinancingCost),
  ]
  // Weights the stated rate, without VAT, by the amount of each sale: 100,000 cents at 1,000 basis
  // points and 300,000 at 2,000 give 70,000 of 400,000, or 17.5%.
  const statedCents = sumOf(priced, ({ grossCents, planRateBp }) => (grossCents * planRateBp) / 10_000)
  // A period without sales gives null instead of zero for the promoted amount, and `anterior` is
  // null if the earlier period had none.
  return {
    ...now,
    bruto_en_promocion: sales.length ? now.bruto : null,
    participacion_ventas: percent(
      sumGrossCents(sales),
      sumGrossCents(cardSalesOf(scope).filter(scope.matchesInPeriod)),
    ),
    iva_tasa_directa: null,
    cargo_campana: campaignCharge(scope, sales),
    tasa_promedio_informada: hideCostWithoutPermission(scope, percent(statedCents, sumGrossCents(priced))),
    con_costo_operaciones: priced.length,
    fuera_de_habitual: sales.filter(hasUnusualFinancingRate).length,
    campanas_operaciones: sales.filter(isInCampaign).length,
    puede_ver_impuestos: maySeeCosts(scope),
    anterior: before.length ? { ...then, bruto_en_promocion: then.bruto } : null,
  }
}

/**
 * One sale can count in more than one alert, so the counts must not be added up.
 */
export function promotionAlerts(scope: Scope, sales: CardSale[]): WorkspaceAlert[] {
  const [outliers, unreported, campaigns] = [
    sales.filter(hasUnusualFinancingRate),
    sales.filter(lacksFinancingCost),
    sales.filter(isInCampaign),
  ]
  // The amounts differ in meaning: the excess over the official rate, the sales without a reported
  // cost, and the campaign charge. The second is not a cost, so it needs no permission. Alerts
  // with a count of zero are dropped at the end.
  return [
    {
      tipo: 'costo_atipico',
      tono: 'alerta',
      titulo: 'Cobradas por encima de lo habitual',
      detalle: 'Costaron más que las demás de su plan. Para verlas, buscá «atípica».',
      importe: sumVisibleCost(scope, outliers, centsAboveOfficialRate),
      cantidad: outliers.length,
    },
    {
      tipo: 'sin_costo_en_cuotas',
      tono: 'aviso',
      titulo: 'Ventas en cuotas sin costo informado',
      detalle: 'Se suman a lo vendido, pero no al costo ni a la alícuota.',
      importe: centsToUnits(sumGrossCents(unreported)),
      cantidad: unreported.length,
    },
    {
      tipo: 'cargos_campana',
      tono: 'aviso',
      titulo: 'Aportes a campañas bancarias',
      detalle: 'Tu parte del descuento del banco. Se paga además del costo financiero.',
      importe: campaignCharge(scope, campaigns),
      cantidad: campaigns.length,
    },
  ].filter(({ cantidad }) => cantidad)
}
