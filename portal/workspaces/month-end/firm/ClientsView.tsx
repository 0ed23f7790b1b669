import type { UseQueryResult } from '@tanstack/react-query'
import { useState } from 'react'
import { Card } from '#core/ui/Card.tsx'
import { SearchBox } from '#kit/fields/SearchBox.tsx'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { FilterChips } from '../../shared/page/FilterChips.tsx'
import { dataUnlessFailed } from '../../shared/page/queryState.ts'
import { RefetchButton } from '../RefetchButton.tsx'
import { ClientCard } from './ClientCard.tsx'
import { type ClientFilter, filterClients, SEMAPHORE_LEVELS } from './firmRules.ts'
import type { FirmBoard } from './records.ts'
import type { FirmWrites } from './useFirmWrites.ts'

function levelChips({ clientes, resumen }: FirmBoard) {
  const counts = {
    alerta: resumen.con_alertas,
    atencion: clientes.filter(({ semaforo }) => semaforo === 'atencion').length,
    ok: resumen.al_dia,
  }
  return [
    { value: 'todos' as const, label: `Todas (${clientes.length})` },
    ...SEMAPHORE_LEVELS.map(({ value, label }) => ({ value, label: `${label} (${counts[value]})` })),
  ]
}

export function ClientsView({
  board,
  companySwitchWrites,
}: {
  board: UseQueryResult<FirmBoard>
  companySwitchWrites: FirmWrites
}) {
  const [level, setLevel] = useState<ClientFilter['level']>('todos')
  const [search, setSearch] = useState('')
  const data = dataUnlessFailed(board)
  // After an error, render nothing here, because the page already shows the error beside its figures.
  if (!data) return null
  const clients = filterClients(data.clientes, { level, search })
  return (
    <>
      <div className="flex flex-wrap items-center gap-2 print:hidden">
        <div className="min-w-0 grow-999">
          <FilterChips label="Empresas por estado" chips={levelChips(data)} value={level} onChange={setLevel} />
        </div>
        <div className="flex grow items-center gap-2">
          <SearchBox label="Buscar empresa…" value={search} onChange={setSearch} className="w-44 grow" />
          <RefetchButton refetching={board.isFetching} onClick={board.refetch}>
            Actualizar
          </RefetchButton>
        </div>
      </div>
      <div className="grid @3xl:grid-cols-2 grid-cols-1 gap-4 empty:hidden">
        {clients.map((client) => (
          <section key={client.org_id} aria-label={client.nombre}>
            <ErrorBoundary resetKey={client}>
              <ClientCard client={client} companySwitchWrites={companySwitchWrites} />
            </ErrorBoundary>
          </section>
        ))}
      </div>
      {!clients.length && (
        <Card>
          <EmptyState>No hay empresas que coincidan con este filtro.</EmptyState>
        </Card>
      )}
    </>
  )
}
