import { useQuery } from '@tanstack/react-query'
import { FailedState } from '#kit/loading/ScreenState.tsx'
import { TableSkeleton } from '#kit/loading/TableSkeleton.tsx'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { customerQuery } from '../parts/customerQuery.ts'
import { ReadingFailure } from '../parts/ReadingFailure.tsx'
import { CustomerWorkspace, type SheetWays } from './CustomerWorkspace.tsx'

export function OpenCustomer({ id, ...ways }: SheetWays & { id: string }) {
  const sheet = useQuery(customerQuery(id))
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
