import type { Organization } from '../accounts.ts'
import { type Demo, statePerOwner } from '../demo.ts'
import { createJournal } from './journal/createJournal.ts'
import type { Journal } from './journal/records.ts'
import { createMoneyRecords } from './money/createMoneyRecords.ts'
import type { Money } from './money/records.ts'
import { createTradeRecords } from './trade/seed/createTradeRecords.ts'
import type { Trade } from './trade/trade.ts'

const LARGE_SIZE = 4

/**
 * The records that several areas share. `trade`, `money` and `journal` are created on first use. `money` is created
 * from `trade`, and `journal` from both.
 */
export type Company = {
  demo: Demo
  organization: Organization
  /** The day up to which sample records are created. It stays the same if records are first used after midnight. */
  seededOn: string
  /**
   * How large the company is compared with the usual sample. This factor multiplies the number of sample records, and
   * amounts that do not grow with that number, such as wages. A single card sale is as large as in any other company.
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

export const companyOf = statePerOwner((organization: Organization, demo): Company => {
  const large = demo.large && !organization.size
  const trade = createOnFirstUse(() => createTradeRecords(company))
  const money = createOnFirstUse(() => createMoneyRecords(company))
  const journal = createOnFirstUse(() => createJournal(company))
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
