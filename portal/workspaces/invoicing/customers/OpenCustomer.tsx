import { useQuery } from '@tanstack/react-query'
import { isRecord } from '#base/values.ts'
import type { CustomerSheet } from '#core/api/invoicing/customerRecords.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import { FailedState } from '#kit/loading/ScreenState.tsx'
import { TableSkeleton } from '#kit/loading/TableSkeleton.tsx'
import { areRows, checked } from '../../shared/checked.ts'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { ReadingFailure } from '../parts/ReadingFailure.tsx'
import { CustomerWorkspace, type SheetWays } from './CustomerWorkspace.tsx'

const isWhole = ({ customer, profile, balances, history }: CustomerSheet) =>
  isRecord(customer) && [profile?.contacts, profile?.sites, balances, history].every(areRows)

export function OpenCustomer({ id, ...ways }: SheetWays & { id: string }) {
  const sheet = useQuery({
    queryKey: ['invoicing', 'customer', id],
    queryFn: () => checked(invoicingApi.customer(id), isWhole),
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
      <ReadingFailure query={sheet} lead="No pudimos actualizar la ficha." />
      <CustomerWorkspace {...ways} sheet={sheet.data} />
    </>
  )
}
