// Each month's VAT is paid on the 20th of the next, or two years of it would stand in the books as owed.
import { addMonths, monthOf } from '#locale/calendar.ts'
import type { Company } from '../company.ts'
import { sumOf } from '../sums.ts'
import type { Paper } from '../trade/records.ts'
import { isBilled, signOf } from '../trade/vouchers.ts'
import { vatWithin } from './concepts.ts'
import { monthlyDays, operate } from './operations.ts'
import { toPesos, vatOfBill } from './readings.ts'
import type { BankAccount, Money } from './records.ts'

export function payVat(company: Company, money: Money, account: BankAccount) {
  const [debits, credits] = [new Map<string, number>(), new Map<string, number>()]
  function add(sums: Map<string, number>, paper: Paper, cents: number, day = paper.date) {
    if (paper.company !== account.company) return
    sums.set(monthOf(day), (sums.get(monthOf(day)) ?? 0) + toPesos(paper, cents))
  }
  const { invoices, orders, bills } = company.trade
  for (const invoice of invoices.filter(isBilled)) add(debits, invoice, signOf(invoice) * invoice.vatCents)
  for (const order of orders) if (order.receivedOn) add(credits, order, order.vatCents, order.receivedOn)
  for (const bill of bills) add(credits, bill, vatOfBill(bill))
  for (const settlement of money.settlements) {
    const onFees = sumOf(settlement.deductions, ({ category, cents }) => (category === 'iva' ? cents : 0))
    add(debits, settlement, vatWithin(settlement.grossCents))
    add(credits, settlement, onFees)
  }

  // A month that bought more than it sold pays nothing, and is settled with the next.
  let [debitCents, creditCents] = [0, 0]
  for (const date of monthlyDays(company, 20)) {
    const month = addMonths(monthOf(date), -1)
    debitCents += debits.get(month) ?? 0
    creditCents += credits.get(month) ?? 0
    if (debitCents <= creditCents) continue
    const description = `Pago a ARCA, IVA de ${month.split('-').reverse().join('/')}`
    operate(money, account, { kind: 'vat', date, description, cents: creditCents - debitCents, debitCents })
    debitCents = 0
    creditCents = 0
  }
}
