import type { Company } from '../company.ts'
import { isPaid, owedCentsPerInvoice, owedCentsPerOrder, unreportedTransfers } from '../trade/calculations.ts'
import type { Bill, Check, Invoice, Order, Payment, SupplierPayment } from '../trade/transactions.ts'
import { payoutCents } from './calculations.ts'
import { findReportedMovement, statementLineOf } from './movements.ts'
import type { Settlement } from './records.ts'

/** `cents` is positive for incoming money. Null means that the record does not contain the value. */
export type ExpectedFlow = {
  record: Invoice | Order | Payment | SupplierPayment | Bill | Check | Settlement
  due: string | null
  cents: number | null
}

/**
 * Returns everything that has yet to pass through a bank, each once and in its own currency. Includes overdue amounts.
 */
export function expectedFlows({ trade, money }: Company, today: string): ExpectedFlow[] {
  const signed = (sign: number, cents: number | null) => cents && sign * cents
  const transfers = unreportedTransfers(trade).filter(
    (payment) => payment.account && !findReportedMovement(money, payment),
  )
  return [
    ...[...owedCentsPerInvoice(trade.invoices)].map(([record, cents]) => ({ record, due: record.due, cents })),
    ...[...owedCentsPerOrder(trade)].map(([record, cents]) => ({ record, due: record.due, cents: -cents })),
    // The debt is settled, but the bank's balance does not contain the money yet.
    ...transfers.map((record) => ({ record, due: today, cents: statementLineOf(record).cents })),
    ...trade.bills
      .filter((bill) => !isPaid(bill))
      .map((record) => ({ record, due: record.due, cents: signed(-1, record.totalCents) })),
    ...trade.checks
      .filter((check) => !check.bankedOn && check.state !== 'rechazado')
      .map((record) => ({
        record,
        due: record.due,
        cents: signed(record.direction === 'recibido' ? 1 : -1, record.cents),
      })),
    ...money.settlements
      .filter(({ payday }) => payday > today)
      .map((record) => ({ record, due: record.payday, cents: payoutCents(record) })),
  ].filter(({ cents }) => cents !== 0)
}
