import type { Side } from '#core/api/bankAccountingRecords.ts'
import { addDays } from '#locale/calendar.ts'
import { formatDate } from '#locale/formatDates.ts'
import type { Company } from '../../company/company.ts'
import type { Entry, EntrySource } from '../../company/journal/records.ts'
import { balanceOf } from '../../company/money/calculations.ts'
import { compareByDate } from '../../company/money/movements.ts'
import type { BankAccount } from '../../company/money/records.ts'
import { amountSignOf, formatVoucherNumber, isBilled, voucherType } from '../../company/trade/vouchers.ts'
import { isInRun, type Run } from './runs.ts'

export type Line = {
  side: Side
  id: string
  date: string
  text: string
  reference?: string
  entry?: string
  account: string | null
  /** Positive for money that comes in. In the books, the run's `sign` can reverse this. */
  cents: number
  balanceCents: number | null
  /** The record that the line comes from. */
  source: EntrySource | null
}

export const lineKey = ({ side, id }: Pick<Line, 'side' | 'id'>) => `${side}:${id}`

const reportedMovements = ({ money }: Company, run: Run) =>
  money.movements.filter(({ account, date }) => account === run.account && isInRun(run, date))

function statementLines(company: Company, run: Run, account: BankAccount): Line[] {
  let balanceCents = balanceOf(company, account, addDays(run.entry.desde, -1)) ?? 0
  return reportedMovements(company, run).flatMap(({ id, date, description, reference, cents, source }): Line[] => {
    if (cents === null) return []
    balanceCents += cents
    return [
      {
        side: 'banco',
        id,
        date,
        text: description,
        reference: reference ?? undefined,
        account: account.name,
        cents,
        balanceCents,
        source,
      },
    ]
  })
}

/** Whether an entry and its reversal are both in the run. They cancel each other, so the bank has nothing to match. */
function isCancelled({ reverses, reversedBy }: Entry, run: Run) {
  const counterpart = reverses ?? reversedBy
  return counterpart !== null && isInRun(run, counterpart.date)
}

function journalLines({ journal }: Company, run: Run, account: BankAccount): Line[] {
  return journal.entries
    .filter(({ state, company, date }) => state !== 'borrador' && company === run.company && isInRun(run, date))
    .filter((entry) => !isCancelled(entry, run))
    .flatMap(({ id, date, text, number, state, lines, source }) =>
      lines
        .filter((line) => line.account.id === account.id)
        .map(
          (line, index): Line => ({
            side: 'contabilidad',
            id: `${id}-${index}`,
            date,
            text,
            entry: `${number}`,
            // A voided entry has no source any more, because its record may have been posted again.
            source: state === 'anulado' ? null : source,
            balanceCents: null,
            account: `${line.account.code} ${line.account.name}`,
            cents: run.sign * (line.debitCents - line.creditCents),
          }),
        ),
    )
}

/** Returns the period's invoices, and their payments of any date. A note belongs to the invoice that it corrects. */
function salesLines({ trade }: Company, run: Run): Line[] {
  const invoices = new Set(
    trade.invoices.filter(
      (invoice) =>
        isBilled(invoice) &&
        invoice.company === run.company &&
        invoice.currency === 'ARS' &&
        isInRun(run, invoice.date),
    ),
  )
  const blank = { account: null, balanceCents: null }
  const receipts = trade.payments
    .filter(({ invoice, voided }) => !voided && invoices.has(invoice))
    .map(
      ({ id, date, invoice, reference, cents }): Line => ({
        ...blank,
        side: 'banco',
        id,
        date,
        text: `Cobro a ${invoice.customer.name}`,
        reference,
        cents,
        source: invoice,
      }),
    )
  const sales = [...invoices].map(
    (invoice): Line => ({
      ...blank,
      side: 'contabilidad',
      id: invoice.id,
      date: invoice.date,
      reference: formatVoucherNumber(invoice),
      text: `${voucherType(invoice.type)?.name}, ${invoice.customer.name}`,
      cents: amountSignOf(invoice) * invoice.totalCents,
      source: invoice.associated ?? invoice,
    }),
  )
  return [...receipts, ...sales]
}

/** Returns the lines of both sides, oldest first. */
export function linesOf(company: Company, run: Run): Line[] {
  const { account } = run
  const lines = account
    ? [...statementLines(company, run, account), ...journalLines(company, run, account)]
    : salesLines(company, run)
  return lines.sort(compareByDate)
}

/**
 * Returns warnings about the bank statement: movements without an amount, which no table lists, and recent days without
 * data.
 */
export function findStatementIssues(company: Company, run: Run): string[] {
  const { account } = run
  if (!account) return []
  const blank = reportedMovements(company, run).filter(({ cents }) => cents === null)
  const named = blank.map(({ description, date }) => `${description} (${formatDate(date)})`).join(', ')
  const until = account.reportedUntil
  const isSilent = until && until < addDays(company.demo.today(), -3) && isInRun(run, until)
  return [
    ...(blank.length ? [`El extracto no trae el importe de: ${named}.`] : []),
    ...(isSilent ? [`${account.bank} no informa movimientos desde el ${formatDate(until)}.`] : []),
  ]
}
