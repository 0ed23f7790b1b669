/*
 * Invents two years of sales and purchases and the bank movements that follow from them.
 * `writePapers` walks the days in order: it draws a day's sales, on Fridays turns the sales since
 * the last restocking into purchase invoices, and at the end derives movements from the paid
 * papers and the wages. `papersUpTo` keeps one result per day in a shared map, and `balanceCents`
 * adds the movements of such a result to an account's opening amount.
 */
import { addDays } from '#locale/calendar.ts'
import { BANK_ACCOUNTS, type BankAccount, STORES } from './banks.ts'
import { CUSTOMERS, type Customer, type Party } from './parties.ts'
import { PRODUCTS, type Product } from './products.ts'
import { type Random, seeded } from './random.ts'
import { sumOf } from './sums.ts'

const HISTORY_DAYS = 730
const VAT = 0.21
const PESOS_PER_DOLLAR = 1450

export type Line = { product: Product; quantity: number; netCents: number }

type Paper = {
  number: string
  company: string
  date: string
  due: string
  /** Null while it is unpaid. */
  paidOn: string | null
  currency: 'ARS' | 'USD'
  lines: Line[]
  netCents: number
  vatCents: number
  totalCents: number
}
export type SaleInvoice = Paper & { customer: Customer; store: string }
export type PurchaseInvoice = Paper & { supplier: Party }
export type BankMovement = { account: BankAccount; date: string; description: string; cents: number }

export { sumOf }

/**
 * VAT is rounded once, on the sum of the lines, so the total is exactly net plus VAT: 12,345 net
 * gives 2,592.45, hence 2,592 VAT and 14,937 in all.
 */
function totals(lines: Line[]) {
  const netCents = sumOf(lines, (line) => line.netCents)
  const vatCents = Math.round(netCents * VAT)
  return { lines, netCents, vatCents, totalCents: netCents + vatCents }
}

/**
 * With a term of 30 days and 5 late days, a paper of 2026-06-01 is due on 2026-07-01 and paid on
 * 2026-07-06. If today is 2026-07-05, `paidOn` is still null. Negative late days mean an early
 * payment.
 */
function terms(date: string, termDays: number, lateDays: number, today: string) {
  const paid = addDays(date, termDays + lateDays)
  return { date, due: addDays(date, termDays), paidOn: paid <= today ? paid : null }
}

const voucherNumber = (pointOfSale: number, count: number) =>
  `${String(pointOfSale).padStart(5, '0')}-${String(count).padStart(8, '0')}`

function sale(random: Random, date: string, today: string): Omit<SaleInvoice, 'number'> {
  const customer = random.favour(CUSTOMERS)
  const { currency } = customer
  // The set drops a product that is drawn twice, so four draws may give fewer than four lines.
  const products = new Set(Array.from({ length: random.between(1, 4) }, () => random.pick(PRODUCTS)))
  const lines = [...products].map((product) => {
    const quantity = random.between(2, 28)
    // The unit price is rounded before it is multiplied: 1,890,000 peso cents become 1,303 dollar
    // cents, and ten units cost 13,030.
    const unitCents = currency === 'USD' ? Math.round(product.priceCents / PESOS_PER_DOLLAR) : product.priceCents
    return { product, quantity, netCents: quantity * unitCents }
  })
  // Dollar sales stay with `insumos` and skip the chance draw. A draw moves the day's generator
  // on, so adding or reordering one changes the sales that follow on that day.
  return {
    customer,
    currency,
    company: currency === 'ARS' && random.chance(0.15) ? 'logistica' : 'insumos',
    store: random.favour(STORES),
    ...terms(date, customer.termDays, random.between(-5, customer.lateDays), today),
    ...totals(lines),
  }
}

/** Each week the company buys again, from each supplier, what it has sold. */
function restock(sold: Line[], company: string, date: string, today: string): PurchaseInvoice[] {
  const lines = [...Map.groupBy(sold, (line) => line.product)].map(([product, ofProduct]) => {
    const quantity = sumOf(ofProduct, (line) => line.quantity)
    return { product, quantity, netCents: quantity * product.costCents }
  })
  return [...Map.groupBy(lines, (line) => line.product.supplier)].map(([supplier, ofSupplier]) => ({
    supplier,
    company,
    currency: 'ARS',
    number: voucherNumber(2, seeded(`${supplier.id} ${company} ${date}`).between(10_000, 99_999)),
    ...terms(date, supplier.termDays, 0, today),
    ...totals(ofSupplier),
  }))
}

function bankMovements(sales: SaleInvoice[], purchases: PurchaseInvoice[], days: string[]): BankMovement[] {
  // An unpaid paper, or one whose company has no account in its currency, gives an empty list and
  // so no movement.
  const moved = (paper: Pick<Paper, 'company' | 'currency' | 'paidOn'>, description: string, cents: number) => {
    const account = BANK_ACCOUNTS.find(
      ({ company, currency }) => company === paper.company && currency === paper.currency,
    )
    return account && paper.paidOn ? [{ account, date: paper.paidOn, description, cents }] : []
  }
  const wages = days
    .filter((day) => day.endsWith('-04'))
    .flatMap((paidOn) => [
      ...moved({ company: 'insumos', currency: 'ARS', paidOn }, 'Sueldos y cargas sociales', -1_380_000_000),
      ...moved({ company: 'logistica', currency: 'ARS', paidOn }, 'Sueldos y cargas sociales', -240_000_000),
    ])
  return [
    ...sales.flatMap((paper) => moved(paper, `Transferencia de ${paper.customer.name}`, paper.totalCents)),
    ...purchases.flatMap((paper) => moved(paper, `Pago a ${paper.supplier.name}`, -paper.totalCents)),
    ...wages,
  ].sort((a, b) => a.date.localeCompare(b.date))
}

function writePapers(today: string) {
  // Holds 731 days, from 730 days ago up to and including today.
  const days = Array.from({ length: HISTORY_DAYS + 1 }, (_, at) => addDays(today, at - HISTORY_DAYS))
  const sales: SaleInvoice[] = []
  const purchases: PurchaseInvoice[] = []
  const issued = new Map<string, number>()
  let restocked = 0
  for (const date of days) {
    // A plain date is parsed as midnight UTC, so the weekday is read in UTC too. Local time could
    // give the day before.
    const weekday = new Date(date).getUTCDay()
    const random = seeded(date)
    for (let left = weekday === 0 ? 0 : random.between(1, 4); left > 0; left -= 1) {
      const invoice = sale(random, date, today)
      const count = (issued.get(invoice.company) ?? 2600) + 1
      issued.set(invoice.company, count)
      sales.push({ ...invoice, number: voucherNumber(invoice.company === 'insumos' ? 3 : 7, count) })
    }
    // Fridays restock after their own sales have been added. `restocked` then marks where the next
    // week begins, so that no sale is bought in twice.
    if (weekday !== 5) continue
    for (const [company, week] of Map.groupBy(sales.slice(restocked), (invoice) => invoice.company)) {
      purchases.push(
        ...restock(
          week.flatMap((invoice) => invoice.lines),
          company,
          date,
          today,
        ),
      )
    }
    restocked = sales.length
  }
  return { sales, purchases, movements: bankMovements(sales, purchases, days) }
}

export type Papers = ReturnType<typeof writePapers>
const written = new Map<string, Papers>()

/** Two years of the sample company's invoices and bank movements up to a day, oldest first. Shared: do not change. */
export function papersUpTo(today: string): Papers {
  const papers = written.get(today) ?? writePapers(today)
  written.set(today, papers)
  return papers
}

/**
 * Accounts are compared by identity, so pass the object from `BANK_ACCOUNTS`. A copy would give
 * just the opening amount.
 */
export function balanceCents(account: BankAccount, { movements }: Papers): number {
  return account.openingCents + sumOf(movements, (movement) => (movement.account === account ? movement.cents : 0))
}
