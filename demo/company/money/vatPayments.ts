// Pays each month's VAT on the 20th of the next month. Otherwise the books would show two years of VAT as owed.
import { addMonths, monthOf } from '#locale/calendar.ts'
import type { Company } from '../company.ts'
import { sumOf } from '../sums.ts'
import type { BusinessRecord } from '../trade/records.ts'
import type { Trade } from '../trade/trade.ts'
import { amountSignOf, isBilled } from '../trade/vouchers.ts'
import { toPesos, vatOfBill, vatOfCharge, vatOfFees } from './calculations.ts'
import { calculateIncludedVat } from './concepts.ts'
import { addOperation, listMonthlyWorkingDays } from './operations.ts'
import type { BankAccount, Money } from './records.ts'

/**
 * Returns the VAT of each record in pesos, as debit (sales) or credit (purchases). An order counts when its invoice
 * arrives.
 */
export function listVatAmounts({ invoices, siteVouchers, orders, bills }: Trade, { settlements, operations }: Money) {
  const toVatAmount = (record: BusinessRecord, debit: number, credit: number, date = record.date) => ({
    company: record.company,
    date,
    debitCents: toPesos(record, debit),
    creditCents: toPesos(record, credit),
  })
  return [
    ...invoices.filter(isBilled).map((invoice) => toVatAmount(invoice, amountSignOf(invoice) * invoice.vatCents, 0)),
    ...siteVouchers.map((voucher) => toVatAmount(voucher, calculateIncludedVat(voucher.totalCents ?? 0), 0)),
    ...orders.flatMap((order) => (order.receivedOn ? toVatAmount(order, 0, order.vatCents, order.receivedOn) : [])),
    ...bills.map((bill) => toVatAmount(bill, 0, vatOfBill(bill))),
    ...settlements.map((settlement) =>
      toVatAmount(settlement, calculateIncludedVat(settlement.grossCents), vatOfFees(settlement)),
    ),
    ...operations.map((operation) => toVatAmount(operation, 0, vatOfCharge(operation))),
  ]
}

export function payVat(company: Company, money: Money, account: BankAccount) {
  const own = listVatAmounts(company.trade, money).filter((item) => item.company === account.company)
  const byMonth = Map.groupBy(own, ({ date }) => monthOf(date))

  // If the VAT on purchases is higher than that on sales, nothing is paid, and the difference counts in the next month.
  let [debitCents, creditCents] = [0, 0]
  for (const date of listMonthlyWorkingDays(company, 20)) {
    const month = addMonths(monthOf(date), -1)
    debitCents += sumOf(byMonth.get(month) ?? [], (item) => item.debitCents)
    creditCents += sumOf(byMonth.get(month) ?? [], (item) => item.creditCents)
    if (debitCents <= creditCents) continue
    const description = `Pago a ARCA, IVA de ${month.split('-').reverse().join('/')}`
    addOperation(money, account, { kind: 'vat', date, description, cents: creditCents - debitCents, debitCents })
    debitCents = 0
    creditCents = 0
  }
}
