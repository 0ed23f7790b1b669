import { useQuery } from '@tanstack/react-query'
import { FailedState } from '#kit/loading/ScreenState.tsx'
import { TableSkeleton } from '#kit/loading/TableSkeleton.tsx'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { customerQuery } from '../parts/customerQuery.ts'
import { FetchError } from '../parts/FetchError.tsx'
import { CustomerWorkspace, type SheetNavigation } from './CustomerWorkspace.tsx'

export function CustomerLoader({ id, ...navigation }: SheetNavigation & { id: string }) {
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
      <FetchError query={sheet} lead="No pudimos actualizar la ficha." />
      <CustomerWorkspace {...navigation} sheet={sheet.data} />
    </>
  )
}
