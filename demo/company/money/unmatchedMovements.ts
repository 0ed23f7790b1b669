// Bank movements without a matching record, so that users have something to reconcile.
import { addDays } from '#locale/calendar.ts'
import { nearestWorkingDay } from '../calendar.ts'
import type { Company } from '../company.ts'
import type { Random } from '../random.ts'
import { openCents } from '../trade/calculations.ts'
import { addMovement } from './movements.ts'
import type { BankAccount, Money } from './records.ts'
import { PROCESSORS } from './terminals.ts'

/** Returns what a customer transfers after withholding two per cent. */
export const subtractWithholding = (cents: number) => cents - Math.round(cents / 50)

export function addUnmatchedMovements(company: Company, money: Money, account: BankAccount, random: Random) {
  const workingDayBefore = (days: number) => nearestWorkingDay(addDays(company.seededOn, -days), -1)
  const add = (daysAgo: number, description: string, cents: number | null) => {
    const reference = cents === null ? null : String(random.between(10_000_000, 99_999_999))
    addMovement(money, account, workingDayBefore(daysAgo), { description, reference, cents })
  }

  // Add transfers of customers who have not told the company about them. One customer has withheld tax.
  const issuedBy = workingDayBefore(8)
  const unpaid = company.trade.invoices.filter(
    (invoice) =>
      invoice.company === account.company &&
      invoice.currency === account.currency &&
      invoice.date <= issuedBy &&
      openCents(invoice) > 0,
  )
  for (const [index, invoice] of unpaid.slice(-5).entries()) {
    const owed = openCents(invoice)
    add(5 - index, `Transferencia de ${invoice.customer.name}`, index === 2 ? subtractWithholding(owed) : owed)
  }

  add(6, `Liquidación ${PROCESSORS.Payway.name} Cabal`, random.between(9_000_000, 24_000_000))
  add(19, `Liquidación ${PROCESSORS.MercadoPago.name} QR`, random.between(9_000_000, 24_000_000))
  add(0, 'Depósito en proceso de acreditación', null)
  add(11, 'Aviso de débito automático', null)
  add(24, 'Ajuste de saldo', null)
}
