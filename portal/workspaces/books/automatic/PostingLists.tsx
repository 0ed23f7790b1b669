import { type UseQueryResult, useQuery } from '@tanstack/react-query'
import type { ReactNode } from 'react'
import { Pill } from '#core/ui/Pill.tsx'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { TableSkeleton } from '#kit/loading/TableSkeleton.tsx'
import { PlainList, PlainListItem } from '../../shared/page/PlainList.tsx'
import { dataUnlessFailed } from '../../shared/page/queryState.ts'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { postingApi } from './postingApi.ts'

type Props<Row> = {
  title: string
  description: string
  empty: string
  query: UseQueryResult<Row[]>
  children: (row: Row) => ReactNode
}

function ListCard<Row>({ title, description, empty, query, children }: Props<Row>) {
  const rows = dataUnlessFailed(query)
  return (
    <TitledCard title={rows ? `${title} (${rows.length})` : title} description={description}>
      <ScreenState query={query} empty={empty} loading={<TableSkeleton rows={4} cols={2} />}>
        {(found) => <PlainList>{found.map((row) => children(row))}</PlainList>}
      </ScreenState>
    </TitledCard>
  )
}

export function PostingLists({ sociedad }: { sociedad: string }) {
  const rules = useQuery({
    queryKey: ['libros', sociedad, 'reglas'],
    queryFn: ({ signal }) => postingApi.rules(sociedad, signal),
  })
  const pending = useQuery({
    queryKey: ['libros', sociedad, 'pendientes'],
    queryFn: ({ signal }) => postingApi.pending(sociedad, signal),
  })

  return (
    <div className="grid grid-cols-1 items-start gap-4 @3xl:grid-cols-2">
      <ListCard
        title="Reglas de imputación"
        description="Solo las reglas confirmadas generan asientos automáticos."
        empty="Todavía no hay reglas confirmadas. Tocá «Confirmar reglas estándar» para mapear tu plan de cuentas."
        query={rules}
      >
        {({ id, etiqueta, cuentaCodigo, cuentaNombre, estado }) => (
          <PlainListItem
            key={id}
            detail={
              <span className="tabular-nums">
                {cuentaCodigo} — {cuentaNombre}
              </span>
            }
            end={estado === 'confirmada' ? <Pill tone="ok">Confirmada</Pill> : <Pill>Plantilla</Pill>}
          >
            {etiqueta}
          </PlainListItem>
        )}
      </ListCard>
      <ListCard
        title="Bandeja de pendientes"
        description="Operaciones que no se contabilizaron porque faltaba una regla o el período estaba cerrado."
        empty="No hay operaciones pendientes de imputación."
        query={pending}
      >
        {({ id, origenKind, fecha, detalle }) => (
          <PlainListItem
            key={id}
            detail={<span className="text-warn">{detalle}</span>}
            end={<span className="figures text-muted text-note">{fecha}</span>}
          >
            {origenKind}
          </PlainListItem>
        )}
      </ListCard>
    </div>
  )
}
