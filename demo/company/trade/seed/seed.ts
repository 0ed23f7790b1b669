import { addDays } from '#locale/calendar.ts'
import type { Organisation } from '../../../accounts.ts'
import { isWorkingDay } from '../../calendar.ts'
import { type Random, seeded } from '../../random.ts'
import { HISTORY_DAYS, shopDays } from '../../scale.ts'
import { ACCOUNTS, type AccountId, usualAccount } from '../accounts.ts'
import type { Banked, BusinessRecord } from '../records.ts'
import { emptyTrade } from '../trade.ts'

export type Plan = { organisation: Organisation; seededOn: string; size: number; large: boolean }

const DAYS_AHEAD = 150

/** What the makers of trade work with. They count days backwards: `ago` 0 is today, and -7 a week from now. */
export function newSeed({ organisation, seededOn, size, large }: Plan) {
  const days = Array.from({ length: DAYS_AHEAD + HISTORY_DAYS + 1 }, (_, at) => addDays(seededOn, DAYS_AHEAD - at))
  const working = days.map(isWorkingDay)
  const day = (ago: number) => days[DAYS_AHEAD + ago] as string
  const workday = (ago: number): number => (working[DAYS_AHEAD + ago] === false ? workday(ago - 1) : ago)
  const random = seeded(organisation.id)
  return {
    trade: emptyTrade(),
    organisation,
    size,
    large,
    shopDays: shopDays({ large }),
    random,
    day,
    dayOfMonth: (ago: number) => Number(day(ago).slice(8)),
    /** That day, or the first working day after it. */
    workday,
    /** Every day of the history, the oldest first. */
    history: Array.from({ length: HISTORY_DAYS + 1 }, (_, at) => HISTORY_DAYS - at),
    /** A transfer of that day through one of the paper's accounts, which has reported it unless it has fallen silent. */
    transfer(record: BusinessRecord, ago: number, choice: AccountId[]): Banked {
      const account = accountFor(random, record, choice)
      return { account, bankedOn: ago >= ACCOUNTS[account].silentDays ? day(ago) : null }
    },
  }
}

export type Seed = ReturnType<typeof newSeed>

/** Only the first legal company has a choice, and only in pesos. */
export function accountFor(random: Random, record: BusinessRecord, choice: AccountId[]): AccountId {
  const usual = usualAccount(record) ?? 'galicia'
  return usual === 'galicia' ? random.pick(choice) : usual
}

/** For the lists of the seed itself, whose lengths are known. */
export const nth = <T>(items: readonly T[], at: number) => items.at(at % items.length) as T

/** Sorts the oldest first, and numbers in that order. */
export function fileByDate(records: Array<{ id: string; date: string }>, prefix: string) {
  records.sort((a, b) => (a.date < b.date ? -1 : a.date > b.date ? 1 : 0))
  records.forEach((record, at) => {
    record.id = `${prefix}-${at + 1}`
  })
}
