// The deductions of settlements and the charges of banks, as one kind of entry.
import { searchWords } from '#base/text.ts'
import type { TaxCategory, TaxFigures, TaxOrigin } from '#core/api/taxRecords.ts'
import { companyOf } from '../../company/company.ts'
import { sumGrossCents } from '../../company/money/calculations.ts'
import { CHARGES, type ChargeCode, DEDUCTIONS } from '../../company/money/concepts.ts'
import type { Deduction, Settlement } from '../../company/money/records.ts'
import { sumOf } from '../../company/sums.ts'
import { rejectRequest } from '../../demo.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { centsToUnits } from '../../routes/units.ts'
import { percent } from '../cardSales/figures.ts'
import { settlementsOf } from '../settlements/figures.ts'

/**
 * One shape for both sources, so that they can be filtered, grouped and added together. The code
 * is widened to string because the codes of bank charges are not among those of deductions.
 */
export type TaxEntry = Omit<Deduction, 'code'> & {
  origin: TaxOrigin
  code: string
  name: string
  platform: string
  platformName: string
  day: string
  /**
   * Null for a bank charge. taxFigures relies on this to decide whether a rate over the settled
   * gross makes sense.
   */
  settlement: Settlement | null
}

/**
 * The Record type requires a category for each ChargeCode, so adding a code without one does not
 * compile.
 */
const CHARGE_CATEGORIES: Record<ChargeCode, TaxCategory> = {
  debitos_creditos: 'otros',
  sircreb: 'retenciones',
  mantenimiento: 'comisiones',
  iva_comisiones: 'iva',
}

/**
 * A missing or empty origen means both sources. An unknown one is answered with status 400 instead
 * of an empty result.
 */
function includesOrigin({ filters }: Scope, origin: TaxOrigin) {
  const requestedOrigin = filters.origen || 'todos'
  if (!['todos', 'liquidaciones', 'bancos'].includes(requestedOrigin)) rejectRequest(400, 'Ese origen no existe.')
  return requestedOrigin === 'todos' || requestedOrigin === origin
}

export const settlementsInPeriod = (scope: Scope) =>
  includesOrigin(scope, 'liquidaciones') ? settlementsOf(scope).filter(scope.matchesInPeriod) : []

/** Returns the bank charges in any currency. A scope with a store or a card has none. */
export function bankChargesInPeriod(scope: Scope) {
  if (!includesOrigin(scope, 'bancos') || scope.store || scope.card) return []
  return companyOf(scope.session.organization, scope.demo).money.movements.filter(
    (movement) => movement.charge && scope.matchesInPeriod(movement),
  )
}

export const deductionsOf = (scope: Scope, settlements: Settlement[]) =>
  settlements.flatMap((settlement) => {
    const { platform, name: platformName } = settlement.terminal.processor
    // The day comes from the date that the scope works with. The payday stands in when the scope
    // has no day for the settlement, so that every entry can be grouped by day.
    const shared = { platform, platformName, settlement, day: scope.dayOf(settlement) ?? settlement.payday }
    return settlement.deductions.map(
      (deduction): TaxEntry => ({
        ...deduction,
        ...shared,
        origin: 'liquidaciones',
        name: DEDUCTIONS[deduction.code].name,
      }),
    )
  })

/** Returns only entries in pesos. A bank statement contains neither the base nor the rate. */
export function taxEntriesInPeriod(scope: Scope): TaxEntry[] {
  // Returning an empty list makes flatMap drop the movement. That also happens to a charge whose
  // amount is still null, because it could not be added.
  const charges = bankChargesInPeriod(scope).flatMap(({ charge: code, cents, currency, account, date }): TaxEntry[] => {
    if (!code || cents === null || currency !== 'ARS') return []
    const concept = { code, name: CHARGES[code].name, category: CHARGE_CATEGORIES[code], province: null }
    const bank = { platform: account.platform, platformName: account.bank, day: date, settlement: null }
    // The sign is turned so that bank charges add up with deductions: a movement of -1500 cents
    // becomes an entry of 1500, and a positive movement lowers the total.
    return [{ ...concept, ...bank, origin: 'bancos', baseCents: null, rateBp: null, cents: -cents }]
  })
  return [...deductionsOf(scope, settlementsInPeriod(scope)), ...charges]
}

/**
 * A null province stays null, which dailyTaxFigures matches with __none__.
 */
export const provinceCode = ({ province }: TaxEntry) => province && searchWords(province).replaceAll(' ', '_')

const sumCents = (entries: TaxEntry[]) => sumOf(entries, ({ cents }) => cents)

/** Returns the total of the given categories, or of all. Null if there is no such entry. */
export function sumAmounts(entries: TaxEntry[], ...categories: TaxCategory[]) {
  // Without categories the first test holds for every entry, so sumAmounts(entries) adds them all.
  const own = entries.filter(({ category }) => !categories.length || categories.includes(category))
  return own.length ? centsToUnits(sumCents(own)) : null
}

export const sumSettledGross = (settlements: Settlement[]) =>
  settlements.length ? centsToUnits(sumGrossCents(settlements)) : null

/**
 * A null amount stays null, so that "no entry" can be told from a share of 0.
 */
export const percentOfWhole = (amount: number | null, whole: number | null) =>
  amount === null ? null : percent(amount, whole ?? 0)

/**
 * Returns the figures of one concept. If all entries report the same rate, it is returned as reported. Otherwise it is
 * the average over their base.
 */
export function taxFigures(entries: TaxEntry[], settled: Settlement[]): TaxFigures {
  // The length is tested because every() is true for an empty list. One entry without a base
  // removes the base of the whole group, since a partial base would make the rate too high.
  const hasBase = entries.length > 0 && entries.every(({ baseCents }) => baseCents !== null)
  const base = hasBase ? centsToUnits(sumOf(entries, ({ baseCents }) => baseCents ?? 0)) : null
  const importe = sumAmounts(entries)
  // The Set merges equal rates, and a rateBp of 300 becomes 3. The ascending order matters,
  // because the first and last elements become alicuota_min and alicuota_max.
  const reported = [...new Set(entries.flatMap(({ rateBp }) => (rateBp === null ? [] : rateBp / 100)))].sort(
    (a, b) => a - b,
  )
  // The candidates stand in order of preference. The last one compares with the gross of
  // settlements, so it applies only when every entry belongs to one.
  const rates = [
    ['informada', reported.length === 1 ? reported[0] : null],
    ['base', percentOfWhole(importe, base)],
    ['bruto', entries.every(({ settlement }) => settlement) ? percentOfWhole(importe, sumSettledGross(settled)) : null],
  ] as const
  // Takes the first candidate that has a value. A rate of 0 is accepted, and without any candidate
  // both the source and the rate are null.
  const [source = null, rate = null] = rates.find(([, each]) => each != null) ?? []
  // The settlements are counted through a Set, because several entries can share one: three
  // deductions of the same settlement give cantidad 3 and liquidaciones 1.
  return {
    base,
    importe,
    cantidad: entries.length,
    sin_importe: 0,
    alicuota_min: reported[0] ?? null,
    alicuota_max: reported.at(-1) ?? null,
    alicuota_efectiva: rate,
    alicuota_fuente: source,
    liquidaciones: new Set(entries.flatMap(({ settlement }) => settlement ?? [])).size,
  }
}
