import { addDays } from '#locale/calendar.ts'
import type { Organization } from '../../../accounts.ts'
import { isWorkingDay } from '../../calendar.ts'
import { createRandomGenerator, type Random } from '../../random.ts'
import { daysSinceShopsOpened, HISTORY_DAYS } from '../../scale.ts'
import { ACCOUNTS, type AccountId, defaultAccountFor } from '../accounts.ts'
import type { Banked, BusinessRecord } from '../records.ts'
import { createEmptyTradeRecords } from '../trade.ts'

export type SeedOptions = { organization: Organization; seededOn: string; size: number; large: boolean }

const DAYS_AHEAD = 150

/** Returns the tools for creating sample records. Days are counted backwards: 7 is a week ago, and -7 is in a week. */
export function createSeed({ organization, seededOn, size, large }: SeedOptions) {
  const days = Array.from({ length: DAYS_AHEAD + HISTORY_DAYS + 1 }, (_, index) =>
    addDays(seededOn, DAYS_AHEAD - index),
  )
  const working = days.map(isWorkingDay)
  const day = (daysAgo: number) => days[DAYS_AHEAD + daysAgo] as string
  const workday = (daysAgo: number): number =>
    working[DAYS_AHEAD + daysAgo] === false ? workday(daysAgo - 1) : daysAgo
  const random = createRandomGenerator(organization.id)
  return {
    trade: createEmptyTradeRecords(),
    organization,
    size,
    large,
    daysSinceShopsOpened: daysSinceShopsOpened({ large }),
    random,
    day,
    dayOfMonth: (daysAgo: number) => Number(day(daysAgo).slice(8)),
    /** Returns the day itself if it is a working day, otherwise the next working day. */
    workday,
    /** Every day of the history, oldest first. */
    history: Array.from({ length: HISTORY_DAYS + 1 }, (_, index) => HISTORY_DAYS - index),
    /**
     * Returns the account and the bank date of a transfer. `bankedOn` is null if the bank had already stopped reporting
     * on that day.
     */
    transfer(record: BusinessRecord, daysAgo: number, choice: AccountId[]): Banked {
      const account = pickAccountFor(random, record, choice)
      return { account, bankedOn: daysAgo >= ACCOUNTS[account].silentDays ? day(daysAgo) : null }
    },
  }
}

export type Seed = ReturnType<typeof createSeed>

/** Returns a record's account: one of `choice` for the first legal company's pesos, and otherwise the only account. */
export function pickAccountFor(random: Random, record: BusinessRecord, choice: AccountId[]): AccountId {
  const usual = defaultAccountFor(record) ?? 'galicia'
  return usual === 'galicia' ? random.pick(choice) : usual
}

/** Returns the item at this index, starting again at the end. Only for the seed's own lists, which are never empty. */
export const cyclicItem = <T>(items: readonly T[], index: number) => items.at(index % items.length) as T

/** Sorts the records oldest first, and numbers their ids in that order. */
export function sortAndNumber(records: Array<{ id: string; date: string }>, prefix: string) {
  records.sort((a, b) => (a.date < b.date ? -1 : a.date > b.date ? 1 : 0))
  records.forEach((record, index) => {
    record.id = `${prefix}-${index + 1}`
  })
}
