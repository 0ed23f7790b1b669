import { asRecord, parseJson } from '#base/values.ts'
import type { CalendarPlatformEntry, PayoutStatusSummary, SettlementCalendar } from '#core/api/treasuryRecords.ts'
import type { WidgetDetail } from '#core/api/widgetRecords.ts'
import { addDays, monthOf } from '#locale/calendar.ts'
import { companyOf } from '../../company/company.ts'
import type { BankStatus } from '../../company/money/calculations.ts'
import { countWithoutNetAmount } from '../../company/money/calculations.ts'
import type { Settlement } from '../../company/money/records.ts'
import { createDetail } from '../../figures/details.ts'
import { factFromSale, factFromSettlement } from '../../figures/facts.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { sumInUnits } from '../../routes/units.ts'
import { createBankStatusLookup } from '../cardReconciliation/matches.ts'
import { recordsOfMonth, requestedMonth } from './months.ts'

const DAYS_BACK = 45
const DAYS_AHEAD = 7

/** The calendar's name for each status, most serious first. */
const STATES: Array<[BankStatus, string]> = [
  ['atrasada', 'no_conciliado'],
  ['pendiente', 'pendiente'],
  ['sin_banco', 'sin_banco'],
  ['sin_cruzar', 'sin_cruzar'],
  ['futuro', 'futuro'],
  ['conciliada', 'conciliado'],
]

const moneyOf = ({ session, demo }: Scope) => companyOf(session.organization, demo).money
const sumNetPayouts = (settlements: Settlement[]) => sumInUnits(settlements.map(({ netCents }) => netCents))
const groupByProcessor = (settlements: Settlement[]) => [
  ...Map.groupBy(settlements, ({ terminal }) => terminal.processor),
]
const getPayday = ({ payday }: Settlement) => payday

/** Returns the latest day for which any of the receiving banks has reported its movements. */
function lastDayReportedByBanks(scope: Scope) {
  const terminals = moneyOf(scope).terminals.filter(scope.matches)
  return (
    terminals
      .flatMap(({ account }) => account.reportedUntil ?? [])
      .sort()
      .at(-1) ?? null
  )
}

/** Returns one state for several payouts: the most serious one, or `parcial` if some have arrived and none is late. */
function combinePayoutStates(settlements: Settlement[], statusOf: (one: Settlement) => BankStatus) {
  const byStatus = Map.groupBy(settlements, statusOf)
  const counts = STATES.map(([status, estado]) => ({ estado, cantidad: byStatus.get(status)?.length ?? 0 })).filter(
    ({ cantidad }) => cantidad,
  )
  const isPartial = counts.length > 1 && byStatus.has('conciliada') && !byStatus.has('atrasada')
  return { estado: isPartial ? 'parcial' : (counts[0]?.estado ?? 'futuro'), counts }
}

/** Returns the payouts of the requested month, by payday. */
export function payoutCalendar(scope: Scope): SettlementCalendar {
  const statusOf = createBankStatusLookup(scope)
  const entries = (settlements: Settlement[]): CalendarPlatformEntry[] =>
    groupByProcessor(settlements)
      .sort(([a], [b]) => a.name.localeCompare(b.name))
      .map(([{ platform, name }, own]) => {
        const { estado, counts } = combinePayoutStates(own, statusOf)
        return {
          codigo: platform,
          nombre: name,
          estado,
          neto: sumNetPayouts(own),
          liquidaciones: own.length,
          sin_neto: countWithoutNetAmount(own),
          detalle_estados: counts.length > 1 ? counts : undefined,
        }
      })
  const { items, month } = recordsOfMonth(
    scope,
    moneyOf(scope).settlements.filter(scope.matches),
    getPayday,
    (fecha, own) => ({
      fecha,
      estado: combinePayoutStates(own, statusOf).estado,
      total: sumNetPayouts(own),
      plataformas: entries(own),
    }),
  )
  return {
    ...month,
    liquidaciones: items.length,
    total: sumNetPayouts(items),
    banco_hasta: lastDayReportedByBanks(scope),
  }
}

/**
 * Returns the payouts of the processor and day in `ref`, with their sales. If `ref` is null, returns the payouts of the
 * whole month.
 */
export function payoutDetail(scope: Scope, ref: string | null): WidgetDetail {
  const { fecha, plataforma } = asRecord(parseJson(ref))
  const isRequested = ({ payday, terminal }: Settlement) =>
    ref === null
      ? monthOf(payday) === requestedMonth(scope)
      : payday === fecha && terminal.processor.platform === plataforma
  const payouts = moneyOf(scope).settlements.filter(scope.matches).filter(isRequested)
  const sales = payouts.flatMap((payout) => payout.sales).map(factFromSale)
  return {
    ...createDetail(scope, payouts.map(factFromSettlement), { entidad: 'liquidaciones' }),
    ...(sales.length && { operaciones: createDetail(scope, sales, { entidad: 'ventas', metrica: 'bruto' }) }),
  }
}

/** Returns the payouts of the last 45 days and the next 7, and older ones that never arrived. */
export function recentPayouts(scope: Scope): Settlement[] {
  const [from, to] = [addDays(scope.today, 1 - DAYS_BACK), addDays(scope.today, DAYS_AHEAD)]
  const statusOf = createBankStatusLookup(scope)
  return moneyOf(scope).settlements.filter(
    (settlement) =>
      scope.matches(settlement) &&
      settlement.payday <= to &&
      (settlement.payday >= from || statusOf(settlement) === 'atrasada'),
  )
}

/** Returns the status of the recent payouts, or of those that a screen passes for its period. */
export function payoutStatus(scope: Scope, settlements = recentPayouts(scope)): PayoutStatusSummary {
  const byStatus = Map.groupBy(settlements, createBankStatusLookup(scope))
  const having = (status: BankStatus) => byStatus.get(status) ?? []
  const sum = (some: Settlement[]) => ({ cantidad: some.length, monto: sumNetPayouts(some) })
  const withPlatforms = (some: Settlement[]) => ({
    ...sum(some),
    plataformas: groupByProcessor(some).map(([{ name }, own]) => ({ nombre: name, monto: sumNetPayouts(own) })),
  })
  const hasta = addDays(scope.today, DAYS_AHEAD)
  const coming = having('futuro').filter(({ payday }) => payday <= hasta)
  const por_dia = [...Map.groupBy(coming, getPayday)].map(([fecha, own]) => ({ fecha, ...sum(own) }))
  return {
    llego: sum(having('conciliada')),
    falta_llegar: { ...withPlatforms(having('atrasada')), desde: having('atrasada').map(getPayday).sort()[0] },
    en_espera: sum(having('pendiente')),
    sin_cruzar: withPlatforms(having('sin_cruzar')),
    proximos: { ...sum(coming), hasta, por_dia },
    sin_banco: sum(having('sin_banco')),
    sin_neto: countWithoutNetAmount(settlements),
    banco_hasta: lastDayReportedByBanks(scope),
  }
}
