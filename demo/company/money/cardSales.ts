import { addDays } from '#locale/calendar.ts'
import { nearestWorkingDay } from '../calendar.ts'
import type { Company } from '../company.ts'
import type { Random } from '../random.ts'
import { daysSinceShopsOpened, MONTHLY_CARD_CENTS, priceLevel } from '../scale.ts'
import { applyRate, VAT_BP } from './concepts.ts'
import type { CardSale, Terminal } from './records.ts'
import { dailySalesOf, isForDebitCards } from './terminals.ts'

const MEAN_TICKET_CENTS = (MONTHLY_CARD_CENTS.insumos + MONTHLY_CARD_CENTS.logistica) / (40 * 30.4)
/** The sales of each weekday, Sunday first, relative to an average of 1. */
const WEEKDAY_TRADE = [0.4, 1, 1, 1.1, 1.05, 1.25, 1.2]
const CAMPAIGN_WEEKDAY = 3
const CAMPAIGN_SHARE_BP = 1000
const PLAN_RATES_BP: Record<number, number> = { 3: 560, 6: 1080, 12: 2050 }
/** Every 41st sale has no reported financing cost. */
const UNREPORTED_EVERY = 41
const PLANS = [3, 3, 3, 3, 3, 6, 6, 12]

/** The data that all sales of one terminal on one day share. */
export type TerminalDay = {
  terminal: Terminal
  date: string
  presented: string
  payday: string
  batch: string
  weekday: number
  priceLevel: number
}

/**
 * Returns a function that lists the terminals' data for a day. The function remembers the next working day of each
 * date, because a year of sales asks for the same dates again and again.
 */
export function createTerminalDayLister() {
  const following = new Map<string, string>()
  function nextWorkingDay(day: string) {
    const found = following.get(day) ?? nearestWorkingDay(addDays(day, 1))
    following.set(day, found)
    return found
  }
  return (terminals: Terminal[], date: string, daysAgo: number): TerminalDay[] => {
    const presented = nearestWorkingDay(date)
    const batch = String((Date.parse(presented) / 86_400_000) % 1000).padStart(3, '0')
    const shared = { date, presented, batch, weekday: new Date(date).getUTCDay(), priceLevel: priceLevel(daysAgo) }
    return terminals.map((terminal) => {
      let payday = presented
      for (let left = terminal.termDays; left > 0; left -= 1) payday = nextWorkingDay(payday)
      return { terminal, payday, ...shared }
    })
  }
}

/** Returns the size of a sale relative to an average of 1: mostly small, some large, and rarely a whole pallet. */
function randomRelativeSaleSize(random: Random) {
  if (random.chance(0.002)) return random.between(12, 24)
  return 0.15 + 3.26 * (random.between(0, 1000) / 1000) ** 3
}

/** Returns a made-up sale. `serial` is its number within the company. */
export function createCardSale(day: TerminalDay, serial: number, random: Random): CardSale {
  const { terminal, date, payday, batch } = day
  const size = randomRelativeSaleSize(random)
  const grossCents = Math.round((MEAN_TICKET_CENTS * day.priceLevel * size) / 1000) * 1000
  const credit = !isForDebitCards(terminal)
  const plan = credit && size > 1 && random.chance(0.4) ? random.pick(PLANS) : Number(credit)
  const planRateBp = PLAN_RATES_BP[plan] ?? 0
  const chargedBp = planRateBp * (random.chance(0.03) ? 1.6 : 1)
  const financingCents = serial % UNREPORTED_EVERY ? applyRate(grossCents, chargedBp) : 0
  const inCampaign = credit && day.weekday === CAMPAIGN_WEEKDAY && random.chance(0.3)
  const hasGaps = plan < 2 && random.chance(0.01)
  return {
    id: `cup-${serial}`,
    company: terminal.company,
    currency: 'ARS',
    date,
    terminal,
    coupon: hasGaps ? null : String(100_000 + serial),
    batch,
    authorization: hasGaps ? null : String(random.between(100_000, 999_999)),
    installments: hasGaps ? null : plan,
    planRateBp,
    grossCents,
    financingCents,
    financingVatCents: applyRate(financingCents, VAT_BP),
    campaignCents: inCampaign ? applyRate(grossCents, CAMPAIGN_SHARE_BP) : null,
    payday,
    settlement: null,
  }
}

/** Returns false for sales with financing or campaign costs, which the settlement of a refund would have to return. */
const canBeRefunded = (sale: CardSale) => !sale.planRateBp && !sale.campaignCents

/** Returns the card sales, and the batches in which the terminals presented them. */
export function seedCardSales(company: Company, terminals: Terminal[], random: Random) {
  const terminalDays = createTerminalDayLister()
  const sales: CardSale[] = []
  const batches = new Map<string, { day: TerminalDay; sales: CardSale[] }>()
  for (let daysAgo = daysSinceShopsOpened(company); daysAgo >= 0; daysAgo -= 1) {
    for (const day of terminalDays(terminals, addDays(company.seededOn, -daysAgo), daysAgo)) {
      const expected = dailySalesOf(day.terminal) * company.size * (WEEKDAY_TRADE[day.weekday] ?? 1)
      const count = Math.floor((expected * random.between(60, 140) + random.between(0, 99)) / 100)
      const sold = Array.from({ length: count }, (_, index) => createCardSale(day, sales.length + index + 1, random))
      const [first] = sold
      if (first && count > 2 && canBeRefunded(first) && random.chance(0.06)) {
        const { id, coupon, authorization } = createCardSale(day, sales.length + count + 1, random)
        sold.push({ ...first, id, coupon, authorization, grossCents: -first.grossCents })
      }
      sales.push(...sold)

      // Skip today's batch, which is still open. Leave a sale out of its batch once in a while.
      if (day.presented >= company.seededOn || !count) continue
      const key = day.terminal.id + day.presented
      const batch = batches.get(key) ?? { day, sales: [] }
      batch.sales.push(...sold.filter((_, index) => index !== 2 || !random.chance(0.015)))
      batches.set(key, batch)
    }
  }
  return { sales, batches: [...batches.values()] }
}
