import { addDays, daysBetween } from '#locale/calendar.ts'
import type { Organization } from '../../accounts.ts'
import { nearestWorkingDay } from '../../company/calendar.ts'
import { companyOf } from '../../company/company.ts'
import type { Currency } from '../../company/trade/records.ts'
import { statePerOwner } from '../../demo.ts'
import { priceOn, type Quote } from './prices.ts'

export const BANKS = {
  Galicia: { name: 'Banco Galicia', account: 'Comitente 418.207' },
  BBVA: { name: 'BBVA', account: 'Comitente 90.114' },
}
type Bank = keyof typeof BANKS

/** The field `cbu` marks a holding as a bank account. Users who see only some stores may not see bank accounts. */
type HoldingFields = { id: string; company: string; platform: Bank; cbu: null; currency: Currency; name: string }
type Fund = HoldingFields & { kind: 'fund'; shareClass: string; units: number; quote: Quote }
type Deposit = HoldingFields & { kind: 'deposit'; cents: number; rate: number; start: string; maturity: string }
export type BankHolding = Fund | Deposit

const FUNDS: Array<
  [Bank, Currency, string, shareClass: string, units: number, price: number, yearly: number, sway: number]
> = [
  ['Galicia', 'ARS', 'Fondo Liquidez Inmediata', 'Clase B', 412_806.417_352, 68.412_907, 27, 0],
  ['Galicia', 'ARS', 'Fondo Renta Fija, corto plazo', 'Clase B', 96_420.118_4, 131.870_214, 33, 0.6],
  ['BBVA', 'ARS', 'Fondo Ahorro Empresas', 'Clase C', 1_204_377.52, 14.208_331, 26, 0],
  ['BBVA', 'ARS', 'Fondo Acciones Argentinas', 'Clase A', 5_118.903_2, 842.551_08, -22, 2.5],
  ['Galicia', 'USD', 'Fondo Renta en Dólares', 'Clase B', 18_450.25, 1.184_522, 6, 0.3],
  ['BBVA', 'USD', 'Fondo Bonos Regionales', 'Clase A', 7_300, 1.342_871, -4, 0.8],
]

/** When a deposit matures, the next one starts on the same day, so that the total does not drop. */
const DEPOSITS: Array<[Bank, Currency, amount: number, rate: number, startedDaysAgo: number, termDays: number]> = [
  ['Galicia', 'ARS', 12_000_000, 33, 200, 180],
  ['Galicia', 'ARS', 14_000_000, 31.5, 20, 60],
  ['BBVA', 'ARS', 6_500_000, 35.5, 225, 180],
  ['BBVA', 'ARS', 7_600_000, 32.25, 45, 90],
  ['BBVA', 'USD', 15_000, 2.5, 215, 180],
  ['BBVA', 'USD', 15_200, 2.75, 35, 180],
]

export const bankHoldingsOf = statePerOwner((organization: Organization, demo): BankHolding[] => {
  if (!organization.sample) return []
  const { seededOn, size } = companyOf(organization, demo)
  const owner = { company: 'insumos', cbu: null }
  const daysAgo = (days: number) => nearestWorkingDay(addDays(seededOn, -days))
  const funds = FUNDS.map(
    ([platform, currency, name, shareClass, units, price, yearly, sway], index): Fund => ({
      ...owner,
      id: `FCI-${310 + index}`,
      platform,
      currency,
      name,
      shareClass,
      kind: 'fund',
      units: Number((units * size).toFixed(6)),
      quote: { on: seededOn, price, yearly, sway },
    }),
  )
  const deposits = DEPOSITS.map(
    ([platform, currency, amount, rate, started, term], index): Deposit => ({
      ...owner,
      id: `PF-${7041 + index}`,
      platform,
      currency,
      rate,
      name: `Plazo fijo N.º ${7041 + index}`,
      kind: 'deposit',
      cents: Math.round(amount * 100 * size),
      start: daysAgo(started),
      maturity: daysAgo(started - term),
    }),
  )
  return [...funds, ...deposits]
})

export const isHeldOn = (holding: BankHolding, day: string) =>
  holding.kind === 'fund' || (holding.start <= day && day < holding.maturity)

/** Returns the value on a day. A deposit is worth its capital and the interest up to that day or its maturity. */
export function holdingValueOn(holding: BankHolding, day: string) {
  if (holding.kind === 'fund') return Math.round(holding.units * priceOn(holding.quote, day) * 100)
  const { cents, rate, start, maturity } = holding
  return Math.round(cents * (1 + (rate * daysBetween(start, day < maturity ? day : maturity)) / 36_500))
}
