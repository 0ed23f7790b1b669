/*
 * Builds the whole card sales workspace from one scope. The sales that match the period and the
 * plan feed the summary and the days; those that also have the requested status feed the
 * breakdowns, the trend and the paged list. Every total comes from the same helpers in the figures
 * module, which is why the parts agree with one another. Nothing is stored between requests.
 */
import type { WorkspaceAlert } from '#core/api/analyticRecords.ts'
import type { SaleStatus, SalesMonthRow, SalesSummary, SalesWorkspaceData } from '#core/api/cardSaleRecords.ts'
import { monthOf } from '#locale/calendar.ts'
import { sumGrossCents } from '../../company/money/calculations.ts'
import type { CardSale } from '../../company/money/records.ts'
import { rejectRequest } from '../../demo.ts'
import { pageOf } from '../../routes/pageOf.ts'
import { periodOfLastMonths } from '../../routes/periods.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { centsToUnits } from '../../routes/units.ts'
import {
  financingCosts,
  installmentPlanName,
  installmentTotals,
  isFinanced,
  isSinglePayment,
  maySeeCosts,
  percent,
  salesTotals,
} from './figures.ts'
import { cardSalesOf, saleRow } from './saleViews.ts'

const TREND_MONTHS = 12

/**
 * The keys are the accepted values of the filter `estado`. The conditions overlap: an unsettled
 * sale in 3 installments counts under `todas`, `en_cuotas` and `sin_liquidar`, so the counts of
 * the tabs are not meant to add up.
 */
const STATUS_FILTERS: Record<SaleStatus, (sale: CardSale) => boolean> = {
  todas: () => true,
  en_cuotas: isFinanced,
  contado: isSinglePayment,
  sin_liquidar: ({ settlement }) => !settlement,
  // A refund is a sale with a negative amount, so a plain sum already subtracts it.
  devoluciones: ({ grossCents }) => grossCents < 0,
  // The sample's processors report every amount.
  sin_importe: () => false,
}

/**
 * Tells `pageOf` the page size, the texts to search and the sort keys that a request may name,
 * such as `orden=cuotas`.
 */
const LIST_OPTIONS = {
  size: 60,
  // The id is searchable only for a sale without a coupon.
  search: ({ id, coupon, batch, authorization, terminal: { store, card, processor, number } }: CardSale) => [
    coupon ?? id,
    batch,
    authorization,
    store.name,
    card,
    processor.name,
    number,
  ],
  sorts: {
    // Turns the date into a number, so that sorting compares moments and not texts.
    fecha: (sale: CardSale) => Date.parse(sale.date),
    plataforma: (sale: CardSale) => sale.terminal.processor.name,
    tarjeta: (sale: CardSale) => sale.terminal.card,
    cuotas: (sale: CardSale) => sale.installments,
    bruto: (sale: CardSale) => sale.grossCents,
  },
}

/**
 * This text is both the `clave` of a plan's group and the value that the filter `cuotas` accepts.
 * Keep the two the same, or a group would no longer open its own sales. Example: 3 gives '3', and
 * null gives '__none__'.
 */
const installmentPlanKey = ({ installments }: CardSale) => String(installments ?? '__none__')

/** Returns the scope's card sales, oldest first. The filter `cuotas` selects an installment plan. */
function requestedCardSales(scope: Scope) {
  const { cuotas: plan } = scope.filters
  // 'contado' selects installments of 0 and 1 alike, while '1' selects exactly 1. Without a plan
  // in the filters, each sale matches.
  const matchesInstallments = (sale: CardSale) =>
    !plan || (plan === 'contado' ? isSinglePayment(sale) : installmentPlanKey(sale) === plan)
  return cardSalesOf(scope).filter((sale) => scope.matchesInPeriod(sale) && matchesInstallments(sale))
}

function salesSummary(scope: Scope, sales: CardSale[]): SalesSummary {
  // Reuses the conditions of the tabs, so a tab's count and its list cannot drift apart.
  const totalsWithStatus = (status: SaleStatus) => salesTotals(sales.filter(STATUS_FILTERS[status]))
  const [financed, single, unsettled, refunds] = [
    totalsWithStatus('en_cuotas'),
    totalsWithStatus('contado'),
    totalsWithStatus('sin_liquidar'),
    totalsWithStatus('devoluciones'),
  ]
  const settled = sales.length - unsettled.operaciones
  // Runs the same selection on the previous period, so the plan filter applies to both sides of
  // the comparison. Without a previous period or without sales in it, `anterior` is null.
  const before = scope.previous ? requestedCardSales(scope.withPeriod(scope.previous)) : []
  return {
    ...salesTotals(sales),
    ...installmentTotals(sales),
    ...financingCosts(scope, sales),
    ticket_en_cuotas: financed.ticket_promedio,
    ticket_contado: single.ticket_promedio,
    en_cuotas_operaciones: financed.operaciones,
    contado_operaciones: single.operaciones,
    contado_bruto: single.bruto_vendido,
    sin_liquidar_operaciones: unsettled.operaciones,
    sin_liquidar_bruto: unsettled.bruto_vendido,
    liquidadas_operaciones: settled,
    pct_liquidadas: percent(settled, sales.length),
    devoluciones_operaciones: refunds.operaciones,
    devoluciones_bruto: refunds.bruto_vendido,
    sin_importe: totalsWithStatus('sin_importe').operaciones,
    puede_ver_impuestos: maySeeCosts(scope),
    anterior: before.length ? salesTotals(before) : null,
  }
}

/**
 * Leaves out an alert whose count is zero. The amount for refunds is negative, since it sums only
 * negative sales.
 */
function salesAlerts(summary: SalesSummary): WorkspaceAlert[] {
  return [
    {
      tipo: 'sin_liquidar',
      tono: 'aviso',
      titulo: 'Ventas sin liquidar',
      detalle: 'Todavía no figuran en ninguna liquidación de la procesadora.',
      importe: summary.sin_liquidar_bruto,
      cantidad: summary.sin_liquidar_operaciones,
    },
    {
      tipo: 'devoluciones',
      tono: 'aviso',
      titulo: 'Devoluciones',
      detalle: 'Ya están restadas del total vendido.',
      importe: summary.devoluciones_bruto,
      cantidad: summary.devoluciones_operaciones,
    },
  ].filter(({ cantidad }) => cantidad)
}

/**
 * `contado` and `en_cuotas` can add up to less than `bruto`, because sales without a reported plan
 * are only in the latter.
 */
function monthRow([mes, sales]: [string, CardSale[]]): SalesMonthRow {
  const { operaciones, ticket_promedio } = salesTotals(sales)
  return {
    mes,
    operaciones,
    ticket_promedio,
    pct_en_cuotas: installmentTotals(sales).pct_en_cuotas,
    contado: centsToUnits(sumGrossCents(sales.filter(isSinglePayment))),
    en_cuotas: centsToUnits(sumGrossCents(sales.filter(isFinanced))),
    bruto: centsToUnits(sumGrossCents(sales)),
  }
}

/**
 * Returns the data of the card sales workspace. The summary and the days include every status, so that the status tabs
 * keep their counts. The search applies only to the list's rows.
 */
export function salesWorkspace(scope: Scope): SalesWorkspaceData {
  const status = scope.filters.estado || 'todas'
  // `hasOwn` also turns down inherited names such as `toString`, which a plain lookup would find.
  // The cast below relies on this check.
  if (!Object.hasOwn(STATUS_FILTERS, status)) rejectRequest(400, 'Ese estado no existe.')
  const hasStatus = STATUS_FILTERS[status as SaleStatus]
  const all = requestedCardSales(scope)
  const chosen = all.filter(hasStatus)
  // The summary takes all sales, but `whole` only the chosen ones, so the shares refer to the
  // selected status. For refunds `whole` is negative, and `percent` then gives null for each
  // share.
  const [periodo, resumen, whole] = [scope.periodToShow(all), salesSummary(scope, all), sumGrossCents(chosen)]
  // The trend covers the last 12 months up to the end of the shown period, however short that
  // period is.
  const trend = periodOfLastMonths(periodo.hasta, TREND_MONTHS)
  // Puts the newest sales first for the list. `toReversed` copies, so `chosen` stays oldest first
  // for the groups and the trend.
  const { rows, page, pages, total } = pageOf(chosen.toReversed(), scope.filters, LIST_OPTIONS)

  /** Groups the sales, largest group first. */
  const groupSales = <Named extends { clave: string }>(toGroup: (sale: CardSale) => Named) =>
    [...Map.groupBy(chosen, (sale) => toGroup(sale).clave).values()]
      .map((sales) => ({
        ...toGroup(sales[0] as CardSale),
        ...salesTotals(sales),
        ...installmentTotals(sales),
        ...financingCosts(scope, sales),
        pct_participacion: percent(sumGrossCents(sales), whole),
      }))
      .sort((a, b) => (b.bruto_vendido ?? 0) - (a.bruto_vendido ?? 0))
  // These groups arrive by amount and are sorted again below by number of installments: 1, 3, 6
  // and then the sales without a plan, which count as `Number.MAX_VALUE`.
  const plans = groupSales((sale) => ({
    clave: installmentPlanKey(sale),
    nombre: installmentPlanName(sale),
    cuotas_num: sale.installments,
  }))

  // `Map.groupBy` keeps the order in which keys first appear, so the days and months run from
  // oldest to newest. A day or month without sales has no entry.
  return {
    periodo,
    resumen,
    por_dia: [...Map.groupBy(all, ({ date }) => date)].map(([fecha, sales]) => ({ fecha, ...salesTotals(sales) })),
    por_cuotas: plans.sort((a, b) => (a.cuotas_num ?? Number.MAX_VALUE) - (b.cuotas_num ?? Number.MAX_VALUE)),
    por_sucursal: groupSales(({ terminal: { store } }) => ({ clave: store.id, nombre: store.name })),
    por_tarjeta: groupSales(({ terminal: { card } }) => ({ clave: card, nombre: card })),
    por_plataforma: groupSales(({ terminal: { processor } }) => ({
      clave: processor.platform,
      nombre: processor.name,
    })),
    evolucion: [
      ...Map.groupBy(requestedCardSales(scope.withPeriod(trend)).filter(hasStatus), ({ date }) => monthOf(date)),
    ].map(monthRow),
    alertas: salesAlerts(resumen),
    filas: rows.map((sale) => saleRow(scope, sale)),
    pagina: page,
    total_paginas: pages,
    total_filas: total,
  }
}
