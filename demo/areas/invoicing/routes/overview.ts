import type { InvoicingOverview } from '#core/api/invoicing/listRecords.ts'
import { addMonths, monthOf } from '#locale/calendar.ts'
import { toPesos } from '../../../company/money/calculations.ts'
import { sumOf } from '../../../company/sums.ts'
import { billedCents } from '../../../company/trade/calculations.ts'
import type { Invoice } from '../../../company/trade/transactions.ts'
import { isBilled } from '../../../company/trade/vouchers.ts'
import type { Demo } from '../../../demo.ts'
import { vouchersFromArcaSite } from '../arca.ts'
import { invoicingContext } from '../invoicingContext.ts'
import { balancesByCurrency } from '../receivables.ts'

function monotaxSummary(billed: Invoice[], today: string): InvoicingOverview['monotributo'] {
  const own = billed.filter(({ issuer }) => issuer.taxCondition === 'monotax')
  if (!own.length) return undefined
  const fromDate = `${addMonths(monthOf(today), -11)}-01`
  const since = (day: string) => own.filter(({ date }) => day <= date && date <= today)
  const pesos = (invoices: Invoice[]) => sumOf(invoices, (invoice) => toPesos(invoice, billedCents(invoice)))
  return {
    fromDate,
    toDate: today,
    vouchers12Months: since(fromDate).length,
    last12MonthsCents: pesos(since(fromDate)),
    currentMonthCents: pesos(since(`${monthOf(today)}-01`)),
  }
}

export default function addInvoicingOverviewRoutes(demo: Demo) {
  demo.api.get('/invoicing/overview', (c) => {
    const context = invoicingContext(demo, c)
    const invoices = context.invoices()
    const billed = invoices.filter(isBilled)
    // Also count the vouchers that were made on ARCA's site, because the list of issued invoices contains them.
    const states = [
      ...vouchersFromArcaSite(context).map(() => 'issued' as const),
      ...invoices.map(({ state }) => state),
    ]
    return c.json<InvoicingOverview>({
      balances: balancesByCurrency(billed),
      states: [...Map.groupBy(states, (state) => state)].map(([state, { length: count }]) => ({ state, count })),
      monotributo: monotaxSummary(billed, demo.today()),
    })
  })
}
