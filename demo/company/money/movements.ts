// How the company's records appear on a bank statement.
import type { AccountId } from '../trade/accounts.ts'
import { originalCustomerAndIssuer } from '../trade/calculations.ts'
import { payoutCents } from './calculations.ts'
import type { BankAccount, BankMovement, Money, MovementSource } from './records.ts'

type StatementLine = Pick<BankMovement, 'description' | 'reference' | 'cents'>

/** Returns how a record appears as a line of the bank statement. */
export function statementLineOf(source: MovementSource): StatementLine {
  const createLine = (description: string, reference: string | null, cents: number | null, sign = 1) => ({
    description,
    reference: reference || null,
    cents: cents === null ? null : sign * cents,
  })
  switch (source.kind) {
    case 'payment':
      return createLine(
        `Transferencia de ${originalCustomerAndIssuer(source.invoice).customer.name}`,
        source.reference,
        source.cents,
      )
    case 'supplierPayment':
      return createLine(`Pago a ${source.supplier.name}`, source.reference, source.cents, -1)
    case 'bill':
      return createLine(`Pago de servicios ${source.provider.name}`, source.number, source.totalCents, -1)
    case 'check':
      return source.direction === 'recibido'
        ? createLine('Acreditación de cheque', source.number, source.cents)
        : createLine('Cheque pagado por cámara', source.number, source.cents, -1)
    case 'settlement': {
      const { processor, card } = source.terminal
      return createLine(`Liquidación ${processor.name} ${card}`, source.number, payoutCents(source))
    }
    default:
      return createLine(source.description, null, source.cents)
  }
}

export const accountIdOf = (source: MovementSource): AccountId | null =>
  source.kind === 'settlement' ? source.terminal.account.id : source.account

/** Returns the bank's movement for a transfer that a user registered only after the bank had reported it. */
export function findReportedMovement({ movements }: Money, record: MovementSource) {
  const [accountId, { description, cents }] = [accountIdOf(record), statementLineOf(record)]
  return movements.find(
    (movement) =>
      !movement.source &&
      movement.account.id === accountId &&
      movement.cents === cents &&
      movement.description === description,
  )
}

/** Adds a movement at the end of the list. If its day is not the latest, call `sortMovements` afterwards. */
export function addMovement(
  money: Money,
  account: BankAccount,
  date: string,
  line: StatementLine,
  source?: MovementSource,
) {
  const movement: BankMovement = {
    id: `mov-${money.movements.length + 1}`,
    company: account.company,
    currency: account.currency,
    date,
    account,
    description: line.description,
    reference: line.reference,
    cents: line.cents,
    charge: source?.kind === 'charge' ? source.code : null,
    source: source ?? null,
  }
  money.movements.push(movement)
  if (source) money.movementBySource.set(source, movement)
}

export function addReportedMovement(money: Money, source: MovementSource, date: string) {
  const account = money.accounts.find(({ id }) => id === accountIdOf(source))
  if (!account) throw new Error(`${source.id} is banked, but in none of the company's accounts`)
  addMovement(money, account, date, statementLineOf(source), source)
}

export const compareByDate = (a: { date: string }, b: { date: string }) =>
  a.date < b.date ? -1 : Number(a.date > b.date)

/** Sorts by date, with each day's credits first, so that the running balance never falls below the day's final one. */
export function sortMovements({ movements }: Money) {
  const isDebit = ({ cents }: BankMovement) => Number((cents ?? 0) < 0)
  movements.sort((a, b) => compareByDate(a, b) || isDebit(a) - isDebit(b))
}
