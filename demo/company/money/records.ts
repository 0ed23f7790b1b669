// The records of the company's money. They reference each other in circles, so a route must return a view, never the
// record.
import type { AccountId } from '../trade/accounts.ts'
import type { BusinessRecord, Currency, Store } from '../trade/records.ts'
import type { Bill, Check, Payment, SupplierPayment } from '../trade/transactions.ts'
import type { ChargeCode, DeductionCategory, DeductionCode } from './concepts.ts'

/** Users can change `name` and `group`. */
export type BankAccount = {
  id: AccountId
  company: string
  currency: Currency
  /** The bank's code in the catalogue of platforms. */
  platform: string
  bank: string
  name: string
  group: string
  number: string
  cbu: string | null
  alias: string | null
  /** The balance before the first movement. Null, like `reportedUntil`, if the account has never reported. */
  openingCents: number | null
  reportedUntil: string | null
  /** When a user last fetched the account's data, in addition to the bank's report every morning. */
  fetchedAt?: number
}

/** `matchedWithBank`: whether the company compares the processor's payouts with its bank statements. */
export type Processor = { platform: string; name: string; matchedWithBank: boolean }

/** Users can change `name` and `group`. */
export type Terminal = {
  id: string
  company: string
  number: string
  name: string
  group: string
  processor: Processor
  store: Store
  card: string
  /** The account that receives its payouts. */
  account: BankAccount
  /** What was agreed with the processor: its fee, and how many working days it takes to pay. */
  feeBp: number
  termDays: number
}

/** A sale by card. Null means that the processor did not report the value. */
export type CardSale = BusinessRecord & {
  terminal: Terminal
  coupon: string | null
  batch: string
  authorization: string | null
  /** 0 for a debit card. */
  installments: number | null
  /** The plan's official rate. A few sales were charged more. */
  planRateBp: number
  /** Includes VAT; negative for a refund. */
  grossCents: number
  /** What the shop pays for the installments. Also 0 for the few sales whose cost was never reported. */
  financingCents: number
  financingVatCents: number
  /** What the shop pays for a bank's promotion; null without a promotion. */
  campaignCents: number | null
  /** The day on which the payout is expected. */
  payday: string
  settlement: Settlement | null
}

export type Deduction = {
  code: DeductionCode
  category: DeductionCategory
  province: string | null
  baseCents: number | null
  rateBp: number | null
  /** Always positive. */
  cents: number
}

/** What a processor reports for a group of sales, less its deductions. `date` is the same as `payday`. */
export type Settlement = BusinessRecord & {
  kind: 'settlement'
  terminal: Terminal
  number: string
  presented: string
  payday: string
  grossCents: number
  deductions: Deduction[]
  /** The net amount on the processor's statement. If it is null, the payout is the gross amount less the deductions. */
  netCents: number | null
  sales: CardSale[]
  bankedOn: string | null
}

/** An operation that appears only on the bank statement. `cents` is negative if money leaves the account. */
export type BankOperation = BusinessRecord & { account: AccountId; description: string; cents: number } & (
    | { kind: 'wage' | 'sweep' }
    | { kind: 'charge'; code: ChargeCode }
    /** The payment of a month's VAT. `debitCents` is the VAT on sales, before the VAT on purchases is subtracted. */
    | { kind: 'vat'; debitCents: number }
  )

/** A record whose payment a bank can report. `bankedOn` is then set. */
export type BankedRecord = Payment | SupplierPayment | Bill | Check | Settlement
export type MovementSource = BankedRecord | BankOperation

export type BankMovement = BusinessRecord & {
  account: BankAccount
  description: string
  reference: string | null
  /** Positive for a credit. Null if the bank gave no amount. */
  cents: number | null
  charge: ChargeCode | null
  /** The record that the movement belongs to, such as a payment. Null until one is linked. */
  source: MovementSource | null
}

/** Sorted oldest first: sales and movements by date, settlements by the day on which they were presented. */
export type Money = {
  accounts: BankAccount[]
  terminals: Terminal[]
  cardSales: CardSale[]
  settlements: Settlement[]
  operations: BankOperation[]
  movements: BankMovement[]
  /** Use `movementOf` to read it. */
  movementBySource: Map<MovementSource, BankMovement>
}
