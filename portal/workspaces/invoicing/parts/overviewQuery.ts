import { queryOptions } from '@tanstack/react-query'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'

/** `useInvoicingPage` adds the polling. */
export const overviewQuery = queryOptions({ queryKey: ['invoicing', 'overview'], queryFn: invoicingApi.overview })
