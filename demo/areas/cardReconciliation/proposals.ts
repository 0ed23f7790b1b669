// The company's records already say which bank movement paid which settlement, so there is no search for matches. The
// rule that is shown with a match is made up from its date.
import type { SettlementMatch } from '#core/api/cardReconciliationRecords.ts'
import { addDays, daysBetween } from '#locale/calendar.ts'
import { nearestWorkingDay } from '../../company/calendar.ts'
import type { Company } from '../../company/company.ts'
import { movementOf, payoutCents } from '../../company/money/calculations.ts'
import type { BankMovement, Settlement } from '../../company/money/records.ts'
import type { FilterableRecord } from '../../routes/scopeOf.ts'

/**
 * One line on either side of a match. `cents` can be negative, as in the reversal of a credit.
 */
export type MatchLine = { label: string; date: string; cents: number }

/**
 * A match before any user decision is applied. `date` is the day of the bank movement, and
 * `doubtful` becomes the medium confidence that users see. `settlements` lists what becomes
 * pending again after a rejection, so it is empty for bills and reversals.
 */
export type MatchProposal = Pick<SettlementMatch, 'id' | 'tipo' | 'regla'> & {
  date: string
  doubtful: boolean
  sides: [MatchLine[], MatchLine[]]
  /** The records that a user must be allowed to see. */
  records: FilterableRecord[]
  settlements: Settlement[]
}

/**
 * A movement without an amount counts as 0, so that the side can still be added up.
 */
const toBankLine = ({ account, description, date, cents }: BankMovement): MatchLine => ({
  label: `${account.bank} · ${description}`,
  date,
  cents: cents ?? 0,
})

/**
 * Uses the payday and not the day of the credit. The difference between this date and the match's
 * date is the delay in days that the view reports.
 */
const toSettlementLine = (settlement: Settlement): MatchLine => ({
  label: `${settlement.terminal.processor.name} ${settlement.terminal.card} · Liquidación ${settlement.number}`,
  date: settlement.payday,
  cents: payoutCents(settlement),
})

/**
 * Returns a number below `limit` that depends only on the day, so that a proposal stays the same when the bank reports
 * more movements.
 */
const pseudoRandomOfDay = (day: string, limit: number) => daysBetween('1970-01-01', day) % limit

/**
 * Groups the credited settlements by bank account, processor and day of credit. Each group becomes
 * either a single match or one match per settlement.
 */
function proposePayoutMatches(company: Company): MatchProposal[] {
  const credited = company.money.settlements.filter(({ bankedOn }) => bankedOn)
  const batches = Map.groupBy(
    credited,
    ({ terminal, bankedOn }) => `${terminal.account.id} ${terminal.processor.name} ${bankedOn}`,
  )
  return [...batches.values()].flatMap((batch) => {
    const date = batch[0]?.bankedOn ?? ''
    // The id comes from the first settlement. User decisions are stored under this id, so a change
    // in grouping or order would detach them from their matches.
    const propose = (settlements: Settlement[], regla: string, doubtful: boolean): MatchProposal => ({
      id: `cruce-${settlements[0]?.id}`,
      tipo: 'liquidacion_banco',
      regla,
      date,
      doubtful,
      settlements,
      records: settlements,
      sides: [
        settlements.map(toSettlementLine),
        settlements.flatMap((settlement) => movementOf(company, settlement) ?? []).map(toBankLine),
      ],
    })
    // The day gives a number from 0 to 8: 0 matches the batch as a total, 1 and 2 match it as a
    // combination, and 3 to 8 split it into single settlements. Batches of the same day share the
    // number.
    const variant = pseudoRandomOfDay(date, 9)
    // A single settlement is doubtful only if it was credited on another day than its payday.
    if (batch.length === 1 || variant > 2)
      return batch.map((settlement) => propose([settlement], 'importe_exacto', settlement.payday !== date))
    if (variant > 0) return propose(batch, 'combinacion_exacta', true)
    // A total for one store is considered certain. If the batch mixes stores, the total covers the
    // whole day and is marked as doubtful.
    const isOneStore = new Set(batch.map(({ terminal }) => terminal.store)).size === 1
    return propose(batch, isOneStore ? 'total_del_comercio' : 'total_del_dia', !isOneStore)
  })
}

const proposeBillMatches = (company: Company) =>
  company.trade.bills.flatMap((bill): MatchProposal[] => {
    const debit = movementOf(company, bill)
    // Skips bills without a bank movement, without a known total or in a currency other than ARS,
    // since their two sides could not be compared.
    if (!debit || bill.totalCents === null || bill.currency !== 'ARS') return []
    // Every second day counts as doubtful, and the rule shown follows from that: a doubtful match
    // rests on the amount alone.
    const doubtful = pseudoRandomOfDay(debit.date, 2) === 0
    const invoice = { label: `${bill.provider.name} · Factura ${bill.number}`, date: bill.date, cents: bill.totalCents }
    return [
      {
        id: `cruce-${bill.id}`,
        tipo: 'factura_debito',
        regla: doubtful ? 'importe_exacto' : 'importe_y_emisor',
        date: debit.date,
        doubtful,
        settlements: [],
        records: [bill],
        sides: [[invoice], [toBankLine(debit)]],
      },
    ]
  })

/**
 * The days are counted back from the day the company's data was seeded and not from today, so
 * these matches keep their dates.
 */
const REVERSALS = [
  { daysAgo: 8, text: 'Transferencia recibida por error', cents: 18_450_000, doubtful: true },
  { daysAgo: 27, text: 'Acreditación duplicada', cents: 31_278_640, doubtful: false },
]

/** Returns made-up credits that the bank reversed on the same day. The bank statement does not contain them. */
function proposeReversalMatches({ money, seededOn, organization }: Company): MatchProposal[] {
  const [account] = money.accounts
  // Only the sample organization gets these made-up matches, and they need an account to belong
  // to.
  if (!account || !organization.sample) return []
  return REVERSALS.map(({ daysAgo, text, cents, doubtful }, index) => {
    const date = nearestWorkingDay(addDays(seededOn, -daysAgo), -1)
    return {
      id: `cruce-reversa-${index + 1}`,
      tipo: 'neto0',
      regla: 'reversa',
      date,
      doubtful,
      settlements: [],
      records: [{ company: account.company, account }],
      sides: [
        [{ label: `${account.bank} · ${text}`, date, cents }],
        [{ label: `${account.bank} · Reversa de crédito`, date, cents: -cents }],
      ],
    }
  })
}

/**
 * The result is not sorted by date across the three kinds. Callers that need an order have to sort
 * it.
 */
export const proposeAllMatches = (company: Company) => [
  ...proposePayoutMatches(company),
  ...proposeBillMatches(company),
  ...proposeReversalMatches(company),
]
