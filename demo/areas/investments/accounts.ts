// The sample company's investment accounts. Two investments were bought and sold again in the months for which there
// are prices. The others were held all the time.
import { addDays } from '#locale/calendar.ts'
import type { Organization } from '../../accounts.ts'
import { nearestWorkingDay } from '../../company/calendar.ts'
import { companyOf } from '../../company/company.ts'
import { createRandomGenerator } from '../../company/random.ts'
import type { Currency } from '../../company/trade/records.ts'
import { statePerOwner } from '../../demo.ts'
import { type Quote, valueOfUnitsOn } from './prices.ts'

const [MAIN, RESERVE, GUARANTEES] = ['Comitente principal', 'Reserva', 'Garantías'] as const
export const ACCOUNT_NAMES = [MAIN, RESERVE, GUARANTEES]

type InvestmentItem = { id: string; account: string; currency: Currency; name: string }
/** Without a quote, the investment has neither a price nor a value. */
export type Holding = InvestmentItem & {
  assetClass: string
  quantity: number
  quote: Quote | null
  costCents: number | null
  /** The days of purchase and sale. Omitted if the investment was held all the time. */
  held?: { from: string; until: string }
}
/** `cents` is negative if money leaves the account. Entries in the future are expected income. */
export type CashEntry = InvestmentItem & {
  date: string
  kind: 'Aporte' | 'Retiro' | 'Renta' | 'Gasto' | 'Compra' | 'Venta'
  cents: number
}

const HOLDINGS: Array<[account: string, Currency, assetClass: string, names: string[]]> = [
  [MAIN, 'ARS', 'Bono', ['Bono ajustable corto', 'Bono ajustable largo', 'Bono a tasa fija', 'Bono provincial']],
  [MAIN, 'ARS', 'Letra', ['Letra a 90 días', 'Letra a 180 días', 'Letra a un año']],
  [
    MAIN,
    'ARS',
    'Acción',
    ['Aceros del Litoral', 'Energía Austral', 'Cementos Andinos', 'Molinos del Sur', 'Gas Pampeano'],
  ],
  [MAIN, 'ARS', 'Fondo', ['Fondo de liquidez', 'Fondo de renta mixta', 'Fondo pyme']],
  [MAIN, 'ARS', 'Fideicomiso', ['Fideicomiso agrícola']],
  [MAIN, 'USD', 'Bono', ['Bono soberano corto', 'Bono soberano largo']],
  [MAIN, 'USD', 'Obligación negociable', ['ON Energía Austral', 'ON Puertos del Paraná']],
  [RESERVE, 'USD', 'Fondo', ['Fondo global de bonos', 'Fondo global de acciones', 'Fondo de letras en dólares']],
]
const SOLD: Array<[Currency, assetClass: string, name: string, amount: number, yearly: number, daysAgo: number[]]> = [
  ['ARS', 'Letra', 'Letra de corto plazo', 1_500_000, 34, [74, 12]],
  ['USD', 'Bono', 'Bono municipal en dólares', 1000, -9, [60, 16]],
]
const WITHOUT_PRICE = 'Fideicomiso agrícola'
const WITHOUT_COST = ['Gas Pampeano', 'Bono soberano largo']
const CLASSES_WITH_INCOME = ['Bono', 'Obligación negociable']

const CASH: Array<[account: string, Currency, CashEntry['kind'], name: string, amount: number, daysAgo: number[]]> = [
  [MAIN, 'ARS', 'Aporte', 'Transferencia desde la cuenta corriente', 2_500_000, [200, 110, 24]],
  [MAIN, 'ARS', 'Retiro', 'Transferencia a la cuenta corriente', -1_800_000, [135, 52]],
  [MAIN, 'ARS', 'Gasto', 'Custodia de títulos', -18_400, [160, 130, 100, 70, 40, 10]],
  [MAIN, 'USD', 'Aporte', 'Transferencia desde la cuenta en dólares', 1200, [200, 38]],
  [RESERVE, 'USD', 'Aporte', 'Transferencia desde la cuenta en dólares', 2000, [200, 66]],
  [GUARANTEES, 'ARS', 'Aporte', 'Garantía de una licitación', 900_000, [75, 18]],
  [GUARANTEES, 'ARS', 'Retiro', 'Devolución de la garantía', -900_000, [9]],
]

export const investmentsOf = statePerOwner((organization: Organization, demo) => {
  const { seededOn, size } = companyOf(organization, demo)
  const random = createRandomGenerator(`${organization.id} inversiones`)
  const dayAt = (offset: number) => nearestWorkingDay(addDays(seededOn, offset))

  const holdings = HOLDINGS.flatMap(([account, currency, assetClass, names]) =>
    names.map((name): Holding => {
      const inPesos = currency === 'ARS'
      const price = random.between(6000, inPesos ? 480_000 : 11_000) / 100
      const worth = size * random.between(8, 60) * (inPesos ? 100_000 : 150)
      const quantity = Math.ceil(worth / price)
      const yearly = inPesos ? random.between(-10, 60) : random.between(-3, 11)
      const quote = { on: seededOn, price, yearly, sway: assetClass === 'Acción' ? 6 : 1 }
      return {
        id: `${account} ${name}`,
        account,
        currency,
        name,
        assetClass,
        quantity,
        quote: name === WITHOUT_PRICE ? null : quote,
        costCents: WITHOUT_COST.includes(name) ? null : Math.round(quantity * price * random.between(78, 108)),
      }
    }),
  )
  const sold = SOLD.map(([currency, assetClass, name, amount, yearly, daysAgo]) => {
    const [from = '', until = ''] = daysAgo.map((days) => dayAt(-days))
    const quote = { on: from, price: 100, yearly, sway: 0 }
    const quantity = Math.round((amount * size) / quote.price)
    return {
      id: `${MAIN} ${name}`,
      account: MAIN,
      currency,
      name,
      assetClass,
      quantity,
      quote,
      costCents: valueOfUnitsOn(quantity, quote, from),
      held: { from, until },
    }
  })
  const trades = sold.flatMap(({ account, currency, name, quantity, quote, costCents, held }) => [
    { account, currency, name, kind: 'Compra' as const, cents: -costCents, date: held.from },
    {
      account,
      currency,
      name,
      kind: 'Venta' as const,
      cents: valueOfUnitsOn(quantity, quote, held.until),
      date: held.until,
    },
  ])
  const income = holdings
    .filter(({ assetClass }) => CLASSES_WITH_INCOME.includes(assetClass))
    .flatMap(({ account, currency, name, quantity, quote }) => {
      const [next, cents] = [random.between(5, 80), Math.round(quantity * (quote?.price ?? 0) * 2)]
      return [-180, -90, 0].map((turn) => ({
        account,
        currency,
        name,
        cents,
        kind: 'Renta' as const,
        date: dayAt(next + turn),
      }))
    })
  const moved = CASH.flatMap(([account, currency, kind, name, amount, daysAgo]) =>
    daysAgo.map((days) => ({
      account,
      currency,
      name,
      kind,
      cents: Math.round(amount * 100 * size),
      date: dayAt(-days),
    })),
  )
  const cash = [...moved, ...income, ...trades]
    .sort((a, b) => a.date.localeCompare(b.date))
    .map((entry, index): CashEntry => ({ id: `mov-${index + 1}`, ...entry }))
  return { holdings: [...holdings, ...sold], cash }
})
