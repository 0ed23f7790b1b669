import { queryOptions } from '@tanstack/react-query'
import { isRecord } from '#base/values.ts'
import type { CustomerSheet } from '#core/api/invoicing/customerRecords.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import { isRecordList, validateResponse } from '../../shared/validateResponse.ts'

const isCompleteSheet = ({ customer, profile }: CustomerSheet) =>
  isRecord(customer) && [profile?.contacts, profile?.sites].every(isRecordList)

export const customerQuery = (id: string) =>
  queryOptions({
    queryKey: ['invoicing', 'customer', id],
    queryFn: () => validateResponse(invoicingApi.customer(id), isCompleteSheet),
  })
