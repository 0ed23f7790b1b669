// Two screens that show the same records must show the same amount, and every state needs a record, whatever the date.
import { describe, expect, test } from 'vitest'
import { addDays, addMonths, monthOf } from '#locale/calendar.ts'
import type { Organization } from '../accounts.ts'
import { createDemo } from '../demo.ts'
import { nearestWorkingDay } from './calendar.ts'
import { type Company, companyOf } from './company.ts'
import { postMissingEntries } from './journal/postMissingEntries.ts'
import { balanceOf, bankStatus, movementOf, payoutCents, sumDeductedCents, toPesos } from './money/calculations.ts'
import { statementLineOf } from './money/movements.ts'
import type { Settlement } from './money/records.ts'
import { subtractWithholding } from './money/unmatchedMovements.ts'
import { sumOf } from './sums.ts'
import { billedCents, isBillPaid, openCents, settledCents, stockOf, supplierBalance } from './trade/calculations.ts'
import type { BusinessRecord } from './trade/records.ts'

const ids = (records: Array<{ id: string }>) => records.map(({ id }) => id)
const CURRENCIES = ['ARS', 'USD'] as const

/** Sums the amounts by key, and leaves out sums of 0. */
function sums(rows: Array<[string, number]>) {
  // A sum of 0 is dropped so that a key whose amounts cancel out equals a key that does not occur.
  // The supplier identity needs this: one side has a key for each supplier and currency, the other
  // just for those with an order or a payment on account.
  const groups = [...Map.groupBy(rows, ([key]) => key)].map(([key, own]) => [key, sumOf(own, ([, cents]) => cents)])
  return Object.fromEntries(groups.filter(([, cents]) => cents))
}

/**
 * Debits count as positive and credits as negative, so 500 debited and 200 credited give 300. An
 * id that no line uses gives 0.
 */
const bookedCents = ({ journal }: Company, id: string) =>
  sumOf(
    journal.entries.flatMap(({ lines }) => lines),
    ({ account, debitCents, creditCents }) => (account.id === id ? debitCents - creditCents : 0),
  )

const slipsOf = ({ sales }: Settlement) => sumOf(sales, ({ grossCents }) => grossCents)
/**
 * Duplicates stay in the list. Compared with the distinct months, it therefore proves exactly one
 * settlement for each month: two exceptions in May would list May twice and fail.
 */
const monthsOf = (settlements: Settlement[]) => settlements.map(({ payday }) => monthOf(payday)).sort()

/** Each function returns two values that must be equal. All operations up to today are posted first. */
const IDENTITIES: Record<string, (company: Company) => [unknown, unknown]> = {
  "a customer's current account is its invoices' open amounts": ({ trade: { invoices, payments } }) => {
    // Company and currency are part of the key, so that pesos do not offset dollars, nor one
    // company's debt the credit of another.
    const key = ({ company, currency, customer }: (typeof invoices)[number]) => `${company} ${currency} ${customer.id}`
    const debits = invoices.map((invoice): [string, number] => [key(invoice), billedCents(invoice)])
    const credits = payments.map((payment): [string, number] => [key(payment.invoice), -settledCents(payment)])
    return [sums([...debits, ...credits]), sums(invoices.map((invoice) => [key(invoice), openCents(invoice)]))]
  },
  "a supplier's balance in all companies is its open orders, less what was paid on account": ({ trade }) => [
    sums(
      trade.suppliers.flatMap((supplier) =>
        CURRENCIES.map((currency): [string, number] => [
          supplier.id + currency,
          sumOf(['insumos', 'logistica'], (owner) => supplierBalance(trade, supplier, currency, owner)),
        ]),
      ),
    ),
    sums(
      [...trade.orders, ...trade.supplierPayments.filter(({ order }) => !order)].map((record) => [
        record.supplier.id + record.currency,
        record.kind === 'order' ? openCents(record) : -settledCents(record),
      ]),
    ),
  ],
  'stock is its moves': ({ trade }) => [
    sums(trade.products.map((product) => [product.id, stockOf(trade, product)])),
    sums(trade.stockMoves.map(({ product, quantity }) => [product.id, quantity])),
  ],
  "a settlement's gross is its slips, but for one a month": ({ money: { settlements } }) => [
    monthsOf(settlements.filter((settlement) => settlement.grossCents !== slipsOf(settlement))),
    [...new Set(monthsOf(settlements))],
  ],
  "a settlement's gross is its net and deductions, but for one a month": ({ money: { settlements } }) => [
    monthsOf(settlements.filter((each) => each.grossCents !== payoutCents(each) + sumDeductedCents(each))),
    [...new Set(monthsOf(settlements))],
  ],
  "the sales' financing is what their settlements deducted": ({ money: { cardSales, settlements } }) => [
    sumOf(cardSales, ({ settlement, financingCents }) => (settlement ? financingCents : 0)),
    sumOf(
      settlements.flatMap(({ deductions }) => deductions),
      ({ code, cents }) => (code === 'costo_financiero' ? cents : 0),
    ),
  ],
  'a credited settlement and a paid check are a movement of their day and amount': (company) => {
    const records = [...company.money.settlements, ...company.trade.checks]
    // Money that leaves the account is negative: a check with direction `emitido` for 5,000 cents
    // counts as -5,000. A check without an amount counts as 0.
    const centsOf = (record: (typeof records)[number]) =>
      record.kind === 'settlement'
        ? payoutCents(record)
        : (record.cents ?? 0) * (record.direction === 'emitido' ? -1 : 1)
    // A missing date gives null whatever the amount. A record that is not banked yet therefore
    // matches when no movement is found, and undefined and null count as the same.
    const dateAndCents = (date: string | null | undefined, cents: number) => (date ? `${date} ${cents}` : null)
    return [
      records.map((record) => dateAndCents(movementOf(company, record)?.date, movementOf(company, record)?.cents ?? 0)),
      records.map((record) => dateAndCents(record.bankedOn, centsOf(record))),
    ]
  },
  'debit is credit': ({ journal: { entries } }) => [
    ids(entries.filter(({ lines }) => sumOf(lines, (line) => line.debitCents - line.creditCents) !== 0)),
    [],
  ],
  "the books' debtors are the open invoices, to the peso": (company) => {
    const own = company.trade.invoices.filter((invoice) => invoice.company === 'insumos')
    const open = sumOf(own, (invoice) => toPesos(invoice, openCents(invoice)))
    // The two sums may differ by less than a peso, so the comparison itself is what must be true:
    // a gap of 99 cents passes and one of 100 fails.
    return [Math.abs(bookedCents(company, 'deudores') - open) < 100, true]
  },
  'a bank in the books is its balance, less what only one of the two knows and the mistyped amount': (company) => {
    const { accounts, movements } = company.money
    const banks = accounts.filter((account) => account.company === 'insumos' && account.currency === 'ARS')
    // Movements without a source are known to the bank alone. The sum is not limited to `banks`,
    // so the identity needs those in other accounts to add up to 0.
    const onlyInBank = sumOf(movements, ({ source, cents }) => (source ? 0 : (cents ?? 0)))
    // An entry whose source has a `bankedOn` field that is still empty is in the books, but not
    // yet at the bank.
    const unseen = company.journal.entries.filter(({ source }) => source && 'bankedOn' in source && !source.bankedOn)
    const onlyInBooks = sumOf(
      unseen.flatMap(({ lines }) => lines),
      (line) => (ids(banks).includes(line.account.id) ? line.debitCents - line.creditCents : 0),
    )
    // Both sides are reduced to what books and bank share. With 1,000,000 booked, 200,000 of it
    // unseen by the bank, and 50,000 known to the bank alone, the balance must be 940,000: 800,000
    // = 940,000 - 50,000 - 90,000.
    return [
      sumOf(banks, ({ id }) => bookedCents(company, id)) - onlyInBooks,
      sumOf(banks, (account) => balanceOf(company, account) ?? 0) - onlyInBank - 90_000,
    ]
  },
  'no account is ever overdrawn, or has a movement after its last report': ({ money }) => {
    const balances = new Map(money.accounts.map((account) => [account, account.openingCents ?? 0]))
    // The filter updates the running balance as it goes, so it relies on the movements of an
    // account being listed in the order in which they happened. A balance of exactly 0 counts as
    // wrong too.
    const wrong = money.movements.filter(({ account, cents, date }) => {
      balances.set(account, (balances.get(account) ?? 0) + (cents ?? 0))
      return (balances.get(account) ?? 0) <= 0 || date > (account.reportedUntil ?? '')
    })
    return [ids(wrong), []]
  },
}

describe.each([
  ["a month's first day", '2026-06-01'],
  ['its last', '2026-03-31'],
  ['a Sunday', '2027-01-17'],
])('on %s', (_, today) => {
  const demo = createDemo({ today })
  const company = companyOf(demo.organizations[0] as Organization, demo)
  // This runs while the tests are collected, before the first one starts, because the identities
  // on the journal need the missing entries. The tests share the company, so an identity must not
  // change it.
  const caughtUp = postMissingEntries(company, 'insumos', '2020-01-01', today)

  test.each(Object.entries(IDENTITIES))('%s', (_, sides) => {
    const [one, other] = sides(company)
    expect(one).toEqual(other)
  })

  test('every bank status has a settlement, and there are movements without a record', () => {
    const { settlements, movements } = company.money
    expect(new Set(settlements.map((settlement) => bankStatus(settlement, today))).size).toBe(6)
    const stray = movements.filter(({ source }) => !source)
    // Paid invoices put 0 in this set, so the checks below skip movements of 0 or of unknown
    // amount before they look one up.
    const open = new Set(company.trade.invoices.map((invoice) => openCents(invoice)))
    expect(stray.filter(({ cents }) => cents && open.has(cents))).toHaveLength(4)
    // A customer that withholds tax pays less than the open amount, so here the movements are
    // compared with what remains after the withholding.
    const net = new Set([...open].map(subtractWithholding))
    expect(stray.filter(({ cents }) => cents && net.has(cents))).toHaveLength(1)
    expect(stray.filter(({ cents }) => cents === null)).toHaveLength(3)
  })

  test('the pesos last until the check for the truck is due, and no longer', () => {
    const { invoices, orders, bills, checks } = company.trade
    // Records without a day or in another currency give an empty list, which flatMap drops. Money
    // in is positive and money out negative.
    const flow = (record: BusinessRecord, day: string | null, cents: number) =>
      day && record.currency === 'ARS' ? { day, cents } : []
    // Banked checks and settlements with a payday up to today stay out, because the balances hold
    // that money already. Settled invoices and orders need no filter, since their open amount adds
    // 0.
    const flows = [
      ...invoices.flatMap((invoice) => flow(invoice, invoice.due, openCents(invoice))),
      ...orders.flatMap((order) => flow(order, order.due, -openCents(order))),
      ...bills.flatMap((bill) => (isBillPaid(bill) ? [] : flow(bill, bill.due, -(bill.totalCents ?? 0)))),
      ...checks
        .filter(({ bankedOn, state }) => !bankedOn && state !== 'rechazado')
        .flatMap((check) => flow(check, check.due, statementLineOf(check).cents ?? 0)),
      ...company.money.settlements.flatMap((one) =>
        one.payday > today ? flow(one, one.payday, payoutCents(one)) : [],
      ),
    ]
    // A dollar account gives false and an unknown balance null, and both become 0.
    const held = sumOf(company.money.accounts, (one) => (one.currency === 'ARS' && balanceOf(company, one)) || 0)
    const days = Array.from({ length: 60 }, (_, ahead) => addDays(today, ahead))
    // The sum for a day includes all that was due before it, even before today. With 100 held, -60
    // on day 3 and -50 on day 5, day 5 is the first that is short. A total of exactly 0 is not
    // short.
    const firstShort = days.find((until) => held + sumOf(flows, ({ day, cents }) => (day <= until ? cents : 0)) < 0)
    // A shortage one day sooner fails, and so does none within the 60 days, which gives undefined.
    expect(firstShort).toBe(nearestWorkingDay(addDays(today, 42)))
  })

  test('what the sample leaves unposted is in open months, including the forgotten charges', () => {
    // The entries posted above are taken from the end of the journal, so they must have been
    // appended. At least one is needed, because slice(-0) returns the whole list.
    const later = company.journal.entries.slice(-caughtUp.posted)
    expect(caughtUp.pending).toEqual([])
    expect(later[0]).toMatchObject({ source: { kind: 'charge' } })
    expect(later[0]?.date).toContain(addMonths(monthOf(today), -1))
  })
})
