// The records of money. Like those of trade they point at each other, so a route answers with a view of them.
import type { AccountId } from '../trade/accounts.ts'
import type { Bill, Check, Payment, SupplierPayment } from '../trade/papers.ts'
import type { BusinessRecord, Currency, Store } from '../trade/records.ts'
import type { ChargeCode, DeductionCategory, DeductionCode } from './concepts.ts'

/** Name and group are edited in place. */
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
  /** Before the first movement. Null, like `reportedUntil`, for an account that has never reported. */
  openingCents: number | null
  reportedUntil: string | null
  /** When its data were last fetched on request, as against the report of each morning. */
  fetchedAt?: number
}

/** `compared`: whether anybody looks for its payouts in the bank. */
export type Processor = { platform: string; name: string; compared: boolean }

/** Name and group are edited in place. */
export type Terminal = {
  id: string
  company: string
  number: string
  name: string
  group: string
  processor: Processor
  store: Store
  card: string
  /** Where its settlements are paid. */
  account: BankAccount
  /** What was agreed with the processor: its fee, and the working days that it takes to pay. */
  feeBp: number
  termDays: number
}

/** Null marks what the processor did not report. */
export type CardSale = BusinessRecord & {
  terminal: Terminal
  coupon: string | null
  batch: string
  authorization: string | null
  /** 0 with a debit card. */
  instalments: number | null
  /** The plan's stated rate. A few sales were charged more. */
  planRateBp: number
  /** VAT included; negative for a refund. */
  grossCents: number
  /** 0 also for the few sales in instalments whose cost was never reported. */
  financingCents: number
  financingVatCents: number
  /** The shop's share of a bank's campaign; null outside one. */
  campaignCents: number | null
  /** When it is expected to be paid. */
  payday: string
  settlement: Settlement | null
}

export type Deduction = {
  code: DeductionCode
  category: DeductionCategory
  province: string | null
  baseCents: number | null
  rateBp: number | null
  /** Always above 0. */
  cents: number
}

/** Its `date` is its payday. */
export type Settlement = BusinessRecord & {
  kind: 'settlement'
  terminal: Terminal
  number: string
  presented: string
  payday: string
  grossCents: number
  deductions: Deduction[]
  /** Null when the statement gives none; the bank then credits the gross less the deductions. */
  netCents: number | null
  sales: CardSale[]
  bankedOn: string | null
}

/** What only the bank statement tells of. `cents` is signed as the account sees it. */
export type BankOperation = BusinessRecord & { account: AccountId; description: string; cents: number } & (
    | { kind: 'wage' | 'sweep' }
    | { kind: 'charge'; code: ChargeCode }
    /** A month's VAT: `debitCents` of the sales, less what the purchases had paid. */
    | { kind: 'vat'; debitCents: number }
  )

/** A paper that a bank may report, and that then has its `bankedOn`. */
export type BankedRecord = Payment | SupplierPayment | Bill | Check | Settlement
export type MovementSource = BankedRecord | BankOperation

export type BankMovement = BusinessRecord & {
  account: BankAccount
  description: string
  reference: string | null
  /** Above 0 a credit. Null when the bank gave no amount. */
  cents: number | null
  charge: ChargeCode | null
  /** Null while nobody knows what it was for. */
  source: MovementSource | null
}

/** Oldest first: sales and movements by date, settlements by the day on which they were presented. */
export type Money = {
  accounts: BankAccount[]
  terminals: Terminal[]
  cardSales: CardSale[]
  settlements: Settlement[]
  operations: BankOperation[]
  movements: BankMovement[]
  /** Read it through `movementOf`. */
  movementBySource: Map<MovementSource, BankMovement>
}
