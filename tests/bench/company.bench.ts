// Measures how long a new server takes to create each part of the sample company.
import type { Organization } from '../../demo/accounts.ts'
import { companyOf } from '../../demo/company/company.ts'
import { createDemo } from '../../demo/demo.ts'
import { printMedians } from './measure.ts'

function measureTime<Block>(make: () => Block): [Block, number] {
  const start = performance.now()
  return [make(), performance.now() - start]
}

async function measure(large: boolean) {
  const demo = createDemo({ large })
  const company = companyOf(demo.organizations[0] as Organization, demo)
  const [trade, tradeMs] = measureTime(() => company.trade)
  const [money, moneyMs] = measureTime(() => company.money)
  const [journal, journalMs] = measureTime(() => company.journal)
  return {
    'trade (ms)': tradeMs,
    'money (ms)': moneyMs,
    'journal (ms)': journalMs,
    invoices: trade.invoices.length,
    'card sales': money.cardSales.length,
    'bank movements': money.movements.length,
    entries: journal.entries.length,
  }
}

const AIMS = { 'trade (ms)': 100, 'money (ms)': 150, 'journal (ms)': 150 }

// Print the first run separately. Every new server runs this code for the first time, but the median would hide that.
const first = await measure(false)
console.log('  the usual company, first in its process')
await printMedians(async () => first, AIMS)
console.log('  the usual company, again')
await printMedians(() => measure(false), AIMS)
console.log('  large')
await printMedians(() => measure(true))
