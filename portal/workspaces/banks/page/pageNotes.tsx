import { Link } from 'react-router'
import { Button } from '#core/ui/Button.tsx'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { openSettings } from '#kit/navStore.ts'
import { BuildingLibraryIcon, CollectionsIcon } from '#locale/brivokUiIcons.ts'
import { TEXT_LINK } from '../../shared/page/TextButton.tsx'
import { pluralize } from '../../shared/pluralize.ts'

export function MatchesBanner({ count }: { count: number }) {
  if (!count) return null
  return (
    <div className="flex flex-wrap items-center gap-x-2.5 gap-y-1 rounded-control bg-accent-soft px-3.5 py-2.5 text-compact print:hidden">
      <CollectionsIcon className="@max-lg:hidden text-accent" />
      <p className="grow basis-60">
        <b className="font-bold">{pluralize(count, 'crédito bancario coincide', 'créditos bancarios coinciden')}</b> con
        facturas pendientes de cobro.
      </p>
      <Link to="/facturacion?tab=overview" className={TEXT_LINK}>
        Confirmar cobros
      </Link>
    </div>
  )
}

export function NoAccounts({ connected }: { connected: boolean }) {
  return (
    <EmptyState
      className="py-14"
      action={
        <Button variant="dark" onClick={() => openSettings('conexiones')}>
          Ver conexiones
        </Button>
      }
    >
      <BuildingLibraryIcon strokeWidth={1.4} className="mx-auto mb-3 size-9 text-quiet" />
      <h2 className="mb-1 text-heading text-ink">Tus bancos, en un solo lugar</h2>
      {connected
        ? 'Tus conexiones todavía no tienen cuentas con datos disponibles.'
        : 'Conectá tus bancos para ver las cuentas, los saldos y los movimientos de tu empresa.'}
    </EmptyState>
  )
}
