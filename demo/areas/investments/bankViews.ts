import type {
  InvestedCurrency,
  InvestmentPosition,
  InvestmentsWorkspaceData,
  Valuation,
} from '#core/api/investmentRecords.ts'
import { addDays } from '#locale/calendar.ts'
import { companyOf } from '../../company/company.ts'
import { sumOf } from '../../company/sums.ts'
import { rejectRequest } from '../../demo.ts'
import { pageOf } from '../../routes/pageOf.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { centsToUnits } from '../../routes/units.ts'
import { percent } from '../cardSales/figures.ts'
import { BANKS, type BankHolding, bankHoldingsOf, holdingValueOn, isHeldOn } from './bankHoldings.ts'
import { lastValuedDay, priceOn, valuedDays } from './prices.ts'

const RETURN_DAYS = 30

const LIST_OPTIONS = {
  search: (position: InvestmentPosition) => [position.fondo, position.banco_nombre, position.clase, position.cuenta],
  sorts: {
    valor: (position: InvestmentPosition) => position.valor,
    banco: (position: InvestmentPosition) => position.banco_nombre,
    fondo: (position: InvestmentPosition) => position.fondo,
    cuotapartes: (position: InvestmentPosition) => position.cuotapartes,
    rendimiento: (position: InvestmentPosition) => position.rendimiento ?? position.tna,
  },
}

const sumHoldingValuesOn = (holdings: BankHolding[], day: string) =>
  sumOf(holdings, (holding) => holdingValueOn(holding, day))
const holdingsHeldOn = (holdings: BankHolding[], day: string) => holdings.filter((holding) => isHeldOn(holding, day))
const totalValueHeldOn = (holdings: BankHolding[], day: string) =>
  sumHoldingValuesOn(holdingsHeldOn(holdings, day), day)

function valuationOn(holding: BankHolding, day: string): Valuation {
  const { platform, name, currency } = holding
  const valued = { platform, banco_nombre: BANKS[platform].name, fondo: name, moneda: currency }
  const cents = holdingValueOn(holding, day)
  if (holding.kind === 'deposit') return { ...valued, valor: centsToUnits(cents), tna: holding.rate }
  const earlier = holdingValueOn(holding, addDays(day, -RETURN_DAYS))
  return {
    ...valued,
    valor: centsToUnits(cents),
    cuotapartes: holding.units,
    valor_cuotaparte: priceOn(holding.quote, day),
    rendimiento: percent(cents - earlier, earlier),
  }
}

function toPosition(scope: Scope, holding: BankHolding, total: number): InvestmentPosition {
  const day = lastValuedDay(scope)
  const vigente = isHeldOn(holding, day)
  const { issuers } = companyOf(scope.session.organization, scope.demo).trade
  const owner = issuers.find(({ id }) => id === holding.company)
  return {
    ...valuationOn(holding, day),
    ext_id: holding.id,
    vigente,
    sociedad: owner?.name,
    cuit: owner?.taxId,
    actualizado: day,
    ...(holding.kind === 'fund'
      ? { clase: holding.shareClass, id_fondo: holding.id, cuenta: BANKS[holding.platform].account }
      : { clase: vigente ? 'Tradicional' : 'Vencido', constitucion: holding.start, vencimiento: holding.maturity }),
    pct_cartera: vigente ? percent(holdingValueOn(holding, day), total) : null,
  }
}

function activeAndMaturedTotals(holdings: BankHolding[], day: string) {
  const matured = holdings.filter((holding) => !isHeldOn(holding, day))
  return {
    counts: { vigentes_n: holdings.length - matured.length, vencidos_n: matured.length },
    activeCents: totalValueHeldOn(holdings, day),
    maturedCents: sumHoldingValuesOn(matured, day),
  }
}

function currencySummary(scope: Scope, moneda: string, holdings: BankHolding[]): InvestedCurrency {
  const day = lastValuedDay(scope)
  const { counts, activeCents, maturedCents } = activeAndMaturedTotals(holdings, day)
  const summary = {
    moneda,
    ...counts,
    cartera_vigente: centsToUnits(activeCents),
    vencidos_importe: centsToUnits(maturedCents),
    bancos_n: new Set(holdings.map(({ platform }) => platform)).size,
    ultima_fecha: day,
  }
  const [from, ...later] = valuedDays(scope)
  const to = later.at(-1)
  if (!from || !to) return summary
  const [first, last] = [totalValueHeldOn(holdings, from), totalValueHeldOn(holdings, to)]
  const change = { variacion_importe: centsToUnits(last - first), variacion_pct: percent(last - first, first) }
  return { ...summary, ...change, variacion_desde: from, variacion_hasta: to }
}

/**
 * Returns the data of the investments workspace. The positions are those of today, whatever the period. State, search
 * and sorting apply only to their list.
 */
export function bankInvestments(scope: Scope): InvestmentsWorkspaceData {
  const state = scope.filters.estado || 'vigentes'
  if (!['vigentes', 'vencidos', 'todas'].includes(state)) rejectRequest(400, 'Ese estado no existe.')
  const owned = bankHoldingsOf(scope.session.organization, scope.demo).filter(scope.matches)
  const byCurrency = Map.groupBy(owned, ({ currency }): string => currency)
  const currency = scope.filters.moneda || owned[0]?.currency || 'ARS'
  const holdings = byCurrency.get(currency) ?? []
  const day = lastValuedDay(scope)
  const days = holdings.length ? valuedDays(scope) : []
  const total = totalValueHeldOn(holdings, day)
  const positions = holdings
    .map((holding) => toPosition(scope, holding, total))
    .filter(({ vigente }) => state === 'todas' || vigente === (state === 'vigentes'))

  const banks = [...Map.groupBy(holdings, ({ platform }) => platform)].map(([clave, own]) => {
    const { counts, activeCents, maturedCents } = activeAndMaturedTotals(own, day)
    const amounts = { vigente: centsToUnits(activeCents), vencido: centsToUnits(maturedCents) }
    return { clave, nombre: BANKS[clave].name, ...counts, ...amounts, pct_participacion: percent(activeCents, total) }
  })

  return {
    moneda_activa: currency,
    monedas: [...byCurrency].map(([moneda, own]) => currencySummary(scope, moneda, own)),
    posiciones: pageOf(positions, { orden: 'valor', ...scope.filters }, LIST_OPTIONS).matching,
    por_banco: banks.sort((a, b) => b.vigente - a.vigente),
    evolucion: days.map((fecha) => ({ fecha, total: centsToUnits(totalValueHeldOn(holdings, fecha)) })),
    historial: days
      .toReversed()
      .flatMap((fecha) =>
        holdingsHeldOn(holdings, fecha).map((holding) => ({ fecha, ...valuationOn(holding, fecha) })),
      ),
  }
}
