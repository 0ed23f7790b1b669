import { useQuery } from '@tanstack/react-query'
import { isRecord } from '#base/values.ts'
import type { CustomerSheet } from '#core/api/invoicing/customerRecords.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import { FailedState } from '#kit/loading/ScreenState.tsx'
import { TableSkeleton } from '#kit/loading/TableSkeleton.tsx'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { isRecordList, validateResponse } from '../../shared/validateResponse.ts'
import { FetchError } from '../parts/FetchError.tsx'
import { type CustomerSheetNavigation, CustomerWorkspace } from './CustomerWorkspace.tsx'

const isCompleteSheet = ({ customer, profile }: CustomerSheet) =>
  isRecord(customer) && [profile?.contacts, profile?.sites].every(isRecordList)

export function CustomerLoader({ id, ...navigation }: CustomerSheetNavigation & { id: string }) {
  const sheet = useQuery({
    queryKey: ['invoicing', 'customer', id],
    queryFn: () => validateResponse(invoicingApi.customer(id), isCompleteSheet),
  })
  if (!sheet.data) {
    return (
      <TitledCard title="Ficha del cliente">
        {sheet.error ? (
          <FailedState error={sheet.error} onRetry={sheet.refetch} />
        ) : (
          <TableSkeleton label="Cargando la ficha…" cols={3} className="border-0" />
        )}
      </TitledCard>
    )
  }
  return (
    <>
      <FetchError query={sheet} lead="No pudimos actualizar la ficha." />
      <CustomerWorkspace {...navigation} sheet={sheet.data} />
    </>
  )
}
