import type { CurrencyTotal } from '#core/api/invoicing/batchRecords.ts'
import { sumOf } from '../../../company/sums.ts'

type Priced = { currency: string; totalCents: number }

export const currenciesOf = (vouchers: Priced[]) => [...new Set(vouchers.map(({ currency }) => currency))].sort()

export const sumCentsInCurrency = (currency: string, vouchers: Priced[]) =>
  sumOf(vouchers, (voucher) => (voucher.currency === currency ? voucher.totalCents : 0))

export const totalsByCurrency = (vouchers: Priced[]): CurrencyTotal[] =>
  currenciesOf(vouchers).map((currency) => ({ currency, cents: sumCentsInCurrency(currency, vouchers) }))
