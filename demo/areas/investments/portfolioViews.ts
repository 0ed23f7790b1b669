import type { PortfolioData, PortfolioEntry, PortfolioGroup } from '#core/api/portfolioRecords.ts'
import { addDays } from '#locale/calendar.ts'
import { sumOf } from '../../company/sums.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { percent } from '../cardSales/figures.ts'
import { ACCOUNT_NAMES, type CashEntry, type Holding, investmentsOf } from './accounts.ts'
import { lastValuedDay, valuedDays, valueOfUnitsOn } from './prices.ts'

const NO_PERFORMANCE = {
  resultado: null,
  aportes: null,
  retiros: null,
  inicio: null,
  final: null,
  ingresos: null,
  gastos: null,
  motivo: 'No hay valuaciones en este período.',
}

const isHeldOn = ({ held }: Holding, day: string) => !held || (held.from <= day && day < held.until)
const valueOn = ({ quantity, quote }: Holding, day: string) => quote && valueOfUnitsOn(quantity, quote, day)
const totalInvestedOn = (holdings: Holding[], day: string) =>
  sumOf(holdings, (holding) => (isHeldOn(holding, day) && valueOn(holding, day)) || 0)
const cashBalanceOn = (cash: CashEntry[], day: string) => sumOf(cash, ({ date, cents }) => (date <= day ? cents : 0))

function performanceOf(holdings: Holding[], cash: CashEntry[], days: string[]): PortfolioGroup['rendimiento'] {
  const [first, last] = [days[0], days.at(-1)]
  if (!first || !last) return NO_PERFORMANCE
  const portfolioValueOn = (day: string) => totalInvestedOn(holdings, day) + cashBalanceOn(cash, day)
  const within = cash.filter(({ date }) => first <= date && date <= last)
  const sumOfKind = (wanted: CashEntry['kind']) =>
    sumOf(within, ({ kind, cents }) => (kind === wanted ? Math.abs(cents) : 0))
  const [inicio, final, aportes, retiros] = [
    portfolioValueOn(addDays(first, -1)),
    portfolioValueOn(last),
    sumOfKind('Aporte'),
    sumOfKind('Retiro'),
  ]
  return {
    inicio,
    final,
    aportes,
    retiros,
    ingresos: sumOfKind('Renta'),
    gastos: sumOfKind('Gasto'),
    resultado: final - inicio - aportes + retiros,
    motivo: holdings.some(({ quote }) => !quote) ? 'No incluye las inversiones sin precio.' : null,
  }
}

/** Returns one group for each currency. The cash of an account without holdings is in no group. */
function groupByCurrency(scope: Scope, all: Holding[], allCash: CashEntry[]): PortfolioGroup[] {
  const [fecha, days] = [lastValuedDay(scope), valuedDays(scope)]
  return [...Map.groupBy(all, ({ currency }) => currency)].map(([moneda, holdings]) => {
    const accounts = new Set(holdings.map(({ account }) => account))
    const cash = allCash.filter(({ account, currency }) => currency === moneda && accounts.has(account))
    const invertido = totalInvestedOn(holdings, fecha)
    const positions = holdings
      .filter((holding) => isHeldOn(holding, fecha))
      .map((holding) => {
        const { id, name, assetClass, account, quantity, quote, costCents: costo } = holding
        const valor = valueOn(holding, fecha)
        return {
          id,
          nombre: name,
          clase: assetClass,
          cuenta: account,
          cantidad: quantity,
          valor,
          costo,
          fecha,
          moneda,
          precio: quote && valueOfUnitsOn(1, quote, fecha) / 100,
          resultado: valor === null || costo === null ? null : valor - costo,
          peso: valor === null ? null : percent(valor, invertido),
          origen: 'Resumen importado del agente de bolsa',
        }
      })
    return {
      moneda,
      fecha,
      invertido,
      efectivo: cashBalanceOn(cash, fecha),
      posiciones: positions.sort((a, b) => (b.valor ?? 0) - (a.valor ?? 0)),
      rendimiento: performanceOf(holdings, cash, days),
      evolucion: days.map((day) => ({
        fecha: day,
        invertido: totalInvestedOn(holdings, day),
        efectivo: cashBalanceOn(cash, day),
      })),
    }
  })
}

function toPortfolioEntry(
  { id, date, name, account, kind, cents, currency }: CashEntry,
  estado: string,
): PortfolioEntry {
  return { id, fecha: date, nombre: name, cuenta: account, tipo: kind, importe: cents, moneda: currency, estado }
}

export function portfolio(scope: Scope): PortfolioData {
  const { organization } = scope.session
  if (!organization.sample || !scope.matches({ company: 'insumos', platform: null, cbu: null })) {
    return { grupos: [], eventos: [], movimientos: [], avisos: [] }
  }
  const { holdings, cash } = investmentsOf(organization, scope.demo)
  const past = cash.filter(({ date }) => date <= scope.today && scope.matchesInPeriod({ date })).reverse()
  const expected = cash.filter(({ date }) => date > scope.today)
  const byAccount = [...Map.groupBy(holdings, ({ account }) => account)]
  return {
    grupos: groupByCurrency(scope, holdings, cash),
    por_cuenta: Object.fromEntries(byAccount.map(([account, own]) => [account, groupByCurrency(scope, own, cash)])),
    cuentas_disponibles: ACCOUNT_NAMES,
    eventos: [
      ...expected.map((entry) => toPortfolioEntry(entry, 'Previsto')),
      ...past.filter(({ kind }) => kind === 'Renta').map((entry) => toPortfolioEntry(entry, 'Cobrado')),
    ],
    movimientos: past.map((entry) => toPortfolioEntry(entry, 'Liquidado')),
    avisos: holdings
      .filter(({ quote }) => !quote)
      .map(({ name }) => `No nos llegó el precio de “${name}”, así que no está sumado en el valor invertido.`),
  }
}
