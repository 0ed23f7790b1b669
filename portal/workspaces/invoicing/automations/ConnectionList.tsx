import { useQuery } from '@tanstack/react-query'
import type { ApiConnection } from '#core/api/invoicing/connectionRecords.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { EmptyState, ScreenState } from '#kit/loading/ScreenState.tsx'
import { LinkIcon } from '#locale/brivokUiIcons.ts'
import { TitledCard } from '../../shared/page/TitledCard.tsx'

function StatusPill({ active, autoEmit }: ApiConnection) {
  if (!active) return <Pill tone="warn">Pausada</Pill>
  return <Pill tone="ok">{autoEmit ? 'Emisión automática' : 'Prepara borradores'}</Pill>
}

type Props = {
  selectedId?: string
  disabled: boolean
  onSelect: (id: string) => void
  onConfigure: (connection: ApiConnection) => void
  onRenew: (connection: ApiConnection) => void
}

export function ConnectionList({ selectedId, disabled, onSelect, onConfigure, onRenew }: Props) {
  const connections = useQuery({
    queryKey: ['invoicing', 'api-connections'],
    queryFn: () => invoicingApi.apiConnections(),
  })
  return (
    <TitledCard title="Tus sistemas">
      <ScreenState
        query={connections}
        loading={<EmptyState>Cargando conexiones…</EmptyState>}
        empty="Conectá tu sistema para recibir sus ventas sin cargarlas a mano."
      >
        {(rows) => (
          <ul className="divide-y border-t">
            {rows.map((connection) => (
              <li
                key={connection.id}
                className="border-l-3 border-l-transparent transition-colors has-aria-[current]:border-l-accent has-aria-[current]:bg-accent-soft"
              >
                <button
                  type="button"
                  aria-current={connection.id === selectedId || undefined}
                  onClick={() => onSelect(connection.id)}
                  className="flex w-full items-center gap-2 pt-3 pr-4.5 pb-2 pl-3.75 text-left -outline-offset-2 hover:text-accent"
                >
                  <LinkIcon className="size-4 shrink-0 text-muted" />
                  <span className="wrap-anywhere grow font-semibold">{connection.name}</span>
                  <StatusPill {...connection} />
                </button>
                <div className="flex flex-wrap gap-2 pr-4.5 pb-3 pl-9.75 print:hidden">
                  <ActionButton size="sm" disabled={disabled} onClick={() => onConfigure(connection)}>
                    Configurar
                  </ActionButton>
                  <ActionButton size="sm" disabled={disabled} onClick={() => onRenew(connection)}>
                    Renovar acceso
                  </ActionButton>
                </div>
              </li>
            ))}
          </ul>
        )}
      </ScreenState>
    </TitledCard>
  )
}
