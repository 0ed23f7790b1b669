import { queryOptions } from '@tanstack/react-query'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'

/** The page polls it. */
export const overviewQuery = queryOptions({ queryKey: ['invoicing', 'overview'], queryFn: invoicingApi.overview })
