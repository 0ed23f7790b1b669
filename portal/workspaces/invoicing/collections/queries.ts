import { queryOptions } from '@tanstack/react-query'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'

const POLL_MS = 30_000

export const agingQuery = queryOptions({
  queryKey: ['invoicing', 'aging'],
  queryFn: () => invoicingApi.aging(),
  refetchInterval: POLL_MS,
})

/** The bank accounts page uses the same query key. */
export const bankMatchesQuery = queryOptions({
  queryKey: ['invoicing', 'bank-matches'],
  queryFn: () => invoicingApi.bankMatches(),
  refetchInterval: POLL_MS,
})
