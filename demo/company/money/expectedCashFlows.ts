import type { Company } from '../company.ts'
import { findUnreportedTransfers, isBillPaid, owedCentsPerInvoice, owedCentsPerOrder } from '../trade/calculations.ts'
import type { Bill, Check, Invoice, Order, Payment, SupplierPayment } from '../trade/transactions.ts'
import { payoutCents } from './calculations.ts'
import { findReportedMovement, statementLineOf } from './movements.ts'
import type { Settlement } from './records.ts'

/** `cents` is positive for incoming money. Null means that the record does not contain the value. */
export type ExpectedCashFlow = {
  record: Invoice | Order | Payment | SupplierPayment | Bill | Check | Settlement
  due: string | null
  cents: number | null
}

/**
 * Returns the payments that have yet to pass through a bank, each once and in its own currency. Includes overdue ones,
 * but only those payouts of card processors that are due after today.
 */
export function listExpectedCashFlows({ trade, money }: Company, today: string): ExpectedCashFlow[] {
  const applySign = (sign: number, cents: number | null) => cents && sign * cents
  const transfers = findUnreportedTransfers(trade).filter(
    (payment) => payment.account && !findReportedMovement(money, payment),
  )
  return [
    ...[...owedCentsPerInvoice(trade.invoices)].map(([record, cents]) => ({ record, due: record.due, cents })),
    ...[...owedCentsPerOrder(trade)].map(([record, cents]) => ({ record, due: record.due, cents: -cents })),
    // The debt is settled, but the bank's balance does not contain the money yet.
    ...transfers.map((record) => ({ record, due: today, cents: statementLineOf(record).cents })),
    ...trade.bills
      .filter((bill) => !isBillPaid(bill))
      .map((record) => ({ record, due: record.due, cents: applySign(-1, record.totalCents) })),
    ...trade.checks
      .filter((check) => !check.bankedOn && check.state !== 'rechazado')
      .map((record) => ({
        record,
        due: record.due,
        cents: applySign(record.direction === 'recibido' ? 1 : -1, record.cents),
      })),
    ...money.settlements
      .filter(({ payday }) => payday > today)
      .map((record) => ({ record, due: record.payday, cents: payoutCents(record) })),
  ].filter(({ cents }) => cents !== 0)
}
