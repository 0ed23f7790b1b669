import type { NamedGroup } from '#core/api/analyticRecords.ts'
import type {
  CampaignRow,
  PromotionPlanRow,
  PromotionStatus,
  PromotionsWorkspaceData,
} from '#core/api/promotionRecords.ts'
import { monthOf } from '#locale/calendar.ts'
import { isFinancedOrPromoted, sumGrossCents } from '../../company/money/calculations.ts'
import type { CardSale, Terminal } from '../../company/money/records.ts'
import { groupAndSortByKey } from '../../company/sums.ts'
import { rejectRequest } from '../../demo.ts'
import { pageOf } from '../../routes/pageOf.ts'
import { periodOfLastMonths } from '../../routes/periods.ts'
import { requirePermission } from '../../routes/requirePermission.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { centsToUnits } from '../../routes/units.ts'
import { installmentPlanName, isFinanced, isSinglePayment, percent } from '../cardSales/figures.ts'
import { cardSalesOf } from '../cardSales/saleViews.ts'
import {
  campaignCharge,
  financingRate,
  hasFinancingCost,
  hasUnusualFinancingRate,
  hideCostWithoutPermission,
  installmentPlanFields,
  isInCampaign,
  promotedSaleRow,
  promotionTotals,
} from './figures.ts'
import { lacksFinancingCost, promotionAlerts, promotionsSummary } from './summary.ts'

const TREND_MONTHS = 6

const TIERS = {
  1: '1 pago',
  '2_3': '2 a 3 cuotas',
  '4_6': '4 a 6 cuotas',
  '7_mas': '7 o más',
  sin_cuotas: 'Sin informar',
}

function installmentTier({ installments: count }: CardSale) {
  if (count === null) return 'sin_cuotas'
  if (count <= 3) return count <= 1 ? '1' : '2_3'
  return count <= 6 ? '4_6' : '7_mas'
}

const STATUS_FILTERS: Record<PromotionStatus, (sale: CardSale) => boolean> = {
  todas: () => true,
  con_costo: hasFinancingCost,
  cuotas: isFinanced,
  un_pago: isSinglePayment,
  campanas: isInCampaign,
  sin_costo: lacksFinancingCost,
}

const LIST_OPTIONS = {
  search(sale: CardSale) {
    const { card, store, processor } = sale.terminal
    return [
      sale.coupon ?? sale.id,
      card,
      installmentPlanName(sale),
      store.name,
      processor.name,
      hasUnusualFinancingRate(sale) ? 'atípica' : '',
    ]
  },
  sorts: {
    fecha: (sale: CardSale) => Date.parse(sale.date),
    cuotas: (sale: CardSale) => sale.installments,
    tasa: (sale: CardSale) => sale.planRateBp,
    bruto: (sale: CardSale) => sale.grossCents,
    costo: (sale: CardSale) => sale.financingCents || null,
    alicuota: (sale: CardSale) => financingRate([sale]),
  },
}

const promotedSalesInPeriod = (scope: Scope) =>
  cardSalesOf(scope).filter((sale) => isFinancedOrPromoted(sale) && scope.matchesInPeriod(sale))

function planRow(scope: Scope, [clave, sales]: [string, CardSale[]]): PromotionPlanRow {
  const first = sales[0] as CardSale
  const rates = sales.flatMap((sale) => financingRate([sale]) ?? []).sort((a, b) => a - b)
  return {
    clave,
    plataforma: first.terminal.processor.platform,
    ...installmentPlanFields(first),
    ...promotionTotals(scope, sales),
    alicuota_min: hideCostWithoutPermission(scope, rates[0] ?? null),
    alicuota_max: hideCostWithoutPermission(scope, rates.at(-1) ?? null),
    fuera_de_habitual: sales.filter(hasUnusualFinancingRate).length,
  }
}

const campaignRow = (scope: Scope, [plataforma, sales]: [string, CardSale[]]): CampaignRow => ({
  plataforma,
  plataforma_nombre: installmentPlanFields(sales[0] as CardSale).plataforma_nombre,
  ventas_campana: sales.length,
  bruto_campana: centsToUnits(sumGrossCents(sales)),
  liquidaciones_campana: new Set(sales.flatMap(({ settlement }) => settlement ?? [])).size,
  cargo_campana: campaignCharge(scope, sales),
})

/**
 * Returns the data of the promotions workspace. The groups by number of installments include every plan, so that the
 * user can choose another one. Status and search apply only to the list's rows.
 */
export function promotionsWorkspace(scope: Scope): PromotionsWorkspaceData {
  const { cuotas, estado, orden } = scope.filters
  const status = estado || 'todas'
  if (!Object.hasOwn(STATUS_FILTERS, status)) rejectRequest(400, 'Ese estado no existe.')
  if (orden === 'costo' || orden === 'alicuota') requirePermission(scope.session, 'ver_impuestos')
  const matchesInstallments = (sale: CardSale) =>
    !cuotas || cuotas === installmentTier(sale) || cuotas === String(sale.installments)
  const all = promotedSalesInPeriod(scope)
  const sales = all.filter(matchesInstallments)
  const before = scope.previous
    ? promotedSalesInPeriod(scope.withPeriod(scope.previous)).filter(matchesInstallments)
    : []
  const trend = promotedSalesInPeriod(
    scope.withPeriod(periodOfLastMonths(scope.periodToShow(all).hasta, TREND_MONTHS)),
  ).filter(matchesInstallments)
  const plans = groupAndSortByKey(sales, ({ terminal: { processor, card }, installments }) =>
    [processor.platform, card, installments].join('|'),
  )
  const campaigns = groupAndSortByKey(sales.filter(isInCampaign), ({ terminal }) => terminal.processor.platform)
  const listed = sales.filter(STATUS_FILTERS[status as PromotionStatus]).toReversed()
  const { rows, page, pages, total } = pageOf(listed, scope.filters, LIST_OPTIONS)

  const breakdown = (toGroup: (terminal: Terminal) => NamedGroup) =>
    groupAndSortByKey(sales, ({ terminal }) => toGroup(terminal).clave).map(([, own]) => ({
      ...toGroup((own[0] as CardSale).terminal),
      ...promotionTotals(scope, own),
      pct_participacion: percent(sumGrossCents(own), sumGrossCents(sales)),
    }))

  return {
    resumen: all.length ? promotionsSummary(scope, sales, before) : null,
    mix_cuotas: Object.entries(TIERS).map(([clave, etiqueta]) => {
      const { bruto, operaciones, alicuota_efectiva } = promotionTotals(
        scope,
        all.filter((sale) => installmentTier(sale) === clave),
      )
      return { clave, etiqueta, bruto, operaciones, alicuota_efectiva }
    }),
    // The most expensive plan first, or the largest one for users who may not see costs.
    por_plan: plans
      .map((plan) => planRow(scope, plan))
      .sort((a, b) => (b.costo_total ?? 0) - (a.costo_total ?? 0) || b.bruto - a.bruto),
    por_sucursal: breakdown(({ store }) => ({ clave: store.id, nombre: store.name })),
    por_tarjeta: breakdown(({ card }) => ({ clave: card, nombre: card })),
    por_plataforma: breakdown(({ processor }) => ({ clave: processor.platform, nombre: processor.name })),
    por_campana: campaigns.map((campaign) => campaignRow(scope, campaign)),
    evolucion: groupAndSortByKey(trend, ({ date }) => monthOf(date)).map(([mes, own]) => ({
      mes,
      ...promotionTotals(scope, own),
    })),
    alertas: promotionAlerts(scope, sales),
    filas: rows.map((sale) => promotedSaleRow(scope, sale)),
    pagina: page,
    total_paginas: pages,
    total_filas: total,
  }
}
