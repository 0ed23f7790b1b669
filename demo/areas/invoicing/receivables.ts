// Who owes what. The overview, the aging and a customer's account all read it here, from billed invoices.
import type { CurrencyAging, Debtor } from '#core/api/invoicing/collectionRecords.ts'
import type { CurrencyBalance } from '#core/api/invoicing/listRecords.ts'
import { groupedBy, sumOf } from '../../company/sums.ts'
import type { Invoice } from '../../company/trade/papers.ts'
import { AGE_BUCKETS, ageBucket, billedCents, openCents, settledBy } from '../../company/trade/readings.ts'

const MOST_DEBTORS = 20

const byCurrency = (invoices: Invoice[]) => groupedBy(invoices, ({ currency }) => currency)

const owedOn = (invoices: Invoice[]) => sumOf(invoices, (invoice) => openCents(invoice))

export const balancesOf = (billed: Invoice[]): CurrencyBalance[] =>
  byCurrency(billed).map(([currency, own]) => ({
    currency,
    billedCents: sumOf(own, billedCents),
    collectedCents: sumOf(own, ({ payments }) => settledBy(payments)),
    pendingCents: owedOn(own),
  }))

const debtorsOf = (open: Invoice[], today: string): Debtor[] =>
  [...Map.groupBy(open, ({ customer }) => customer)]
    .map(([customer, own]) => ({
      customerName: customer.name,
      documentNumber: customer.documentType === 99 ? '' : customer.taxId,
      vouchers: own.length,
      overdueCents: owedOn(own.filter(({ due }) => due < today)),
      pendingCents: owedOn(own),
    }))
    .sort((one, other) => other.pendingCents - one.pendingCents)

export const agingOf = (invoices: Invoice[], today: string): CurrencyAging[] =>
  byCurrency(invoices.filter((invoice) => openCents(invoice) > 0)).map(([currency, open]) => ({
    currency,
    vouchersCount: open.length,
    totalPendingCents: owedOn(open),
    buckets: Object.fromEntries(
      AGE_BUCKETS.map((bucket) => {
        const own = open.filter(({ due }) => ageBucket(due, today) === bucket)
        return [bucket, { cents: owedOn(own), count: own.length }]
      }),
    ),
    topDebtors: debtorsOf(open, today).slice(0, MOST_DEBTORS),
  }))
