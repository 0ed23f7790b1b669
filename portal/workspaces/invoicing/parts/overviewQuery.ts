import { queryOptions } from '@tanstack/react-query'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'

/** Only `useInvoicingPage` refetches this query regularly. */
export const overviewQuery = queryOptions({ queryKey: ['invoicing', 'overview'], queryFn: invoicingApi.overview })
