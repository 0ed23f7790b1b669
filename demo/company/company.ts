import type { Organization } from '../accounts.ts'
import { type Demo, stateOf } from '../demo.ts'
import { makeJournal } from './journal/makeJournal.ts'
import type { Journal } from './journal/records.ts'
import { makeMoney } from './money/makeMoney.ts'
import type { Money } from './money/records.ts'
import { makeTrade } from './trade/seed/makeTrade.ts'
import type { Trade } from './trade/trade.ts'

const LARGE_SIZE = 4

/**
 * The records that several areas share. `trade`, `money` and `journal` are created on first use, each from the ones
 * before it.
 */
export type Company = {
  demo: Demo
  organization: Organization
  /** The day up to which sample records are created. It stays the same if records are first used after midnight. */
  seededOn: string
  /**
   * The size of the company relative to the usual sample. It scales the number of sample records, and amounts that do
   * not depend on other records.
   */
  size: number
  large: boolean
  readonly trade: Trade
  readonly money: Money
  readonly journal: Journal
}

function createOnFirstUse<Block>(make: () => Block) {
  let block: Block | undefined
  return () => (block ??= make())
}

export const companyOf = stateOf((organization: Organization, demo): Company => {
  const large = demo.large && !organization.size
  const trade = createOnFirstUse(() => makeTrade(company))
  const money = createOnFirstUse(() => makeMoney(company))
  const journal = createOnFirstUse(() => makeJournal(company))
  const company: Company = {
    demo,
    organization,
    seededOn: demo.today(),
    size: organization.size ?? (large ? LARGE_SIZE : 1),
    large,
    get trade() {
      return trade()
    },
    get money() {
      return money()
    },
    get journal() {
      return journal()
    },
  }
  return company
})
