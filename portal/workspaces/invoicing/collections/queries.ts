import { queryOptions } from '@tanstack/react-query'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import { areRows, checked } from '../../shared/checked.ts'

const POLL_MS = 30_000

export const agingQuery = queryOptions({
  queryKey: ['invoicing', 'aging'],
  queryFn: () => checked(invoicingApi.aging(), ({ byCurrency }) => areRows(byCurrency)),
  refetchInterval: POLL_MS,
})

/** The page of the bank accounts reads the same key. */
export const bankMatchesQuery = queryOptions({
  queryKey: ['invoicing', 'bank-matches'],
  queryFn: () => checked(invoicingApi.bankMatches(), ({ pending }) => areRows(pending)),
  refetchInterval: POLL_MS,
})
