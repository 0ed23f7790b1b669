/*
 * Renders the accounts as an indented table whose columns and buttons depend on the width of the
 * table itself, not of the window. The fixed columns are defined once, and the last column is
 * built on each render because it needs the current width and `actions`. A click on a row reports
 * its id to the parent, while the buttons call the shared `actions`.
 */
import { useElementWidth } from '#base/useElementSize.ts'
import type { LedgerAccount } from '#core/api/ledgerRecords.ts'
import { Pill } from '#core/ui/Pill.tsx'
import type { Columns } from '#kit/table/columns.ts'
import { DataTable } from '#kit/table/DataTable.tsx'
import { accountTypeLabels, normalBalanceLabel } from '../booksLabels.ts'
import { RowAction, RowActions } from '../parts/RowActions.tsx'
import { type AccountActions, activationButtonLabel, canHaveSubaccounts } from './useAccountActions.ts'

const INDENT_PX = 14

/**
 * The width from which all columns are shown. Narrower tables omit the type and the normal balance, which the drawer
 * also shows, to leave space for the buttons.
 */
const ALL_COLUMNS_PX = 860

/** The width from which all buttons are shown. Narrower tables omit those that the drawer also has. */
const ALL_BUTTONS_PX = 620

/**
 * The code and the name must stay the first two columns, because a narrow table keeps just those
 * with `slice(0, 2)`.
 */
const COLUMNS: Columns<LedgerAccount> = [
  {
    key: 'codigo',
    header: 'Código',
    tabular: true,
    render: ({ codigo }) => <span className="text-muted">{codigo}</span>,
  },
  {
    key: 'nombre',
    header: 'Cuenta',
    // The top level is 1 and has no indent. An account at level 3 is indented by (3 - 1) * 14 = 28
    // pixels.
    render: ({ nombre, nivel, imputable, codigoExterno }) => (
      <div style={{ paddingLeft: (nivel - 1) * INDENT_PX }} className="wrap-anywhere @2xl:min-w-56">
        <span className={imputable ? undefined : 'font-bold'}>{nombre}</span>
        {codigoExterno && <span className="text-muted"> ({codigoExterno})</span>}
      </div>
    ),
  },
  {
    key: 'tipo',
    header: 'Tipo',
    render: ({ tipo }) => <span className="whitespace-nowrap">{accountTypeLabels[tipo]}</span>,
  },
  { key: 'naturaleza', header: 'Saldo normal', render: normalBalanceLabel },
]

/**
 * "Borrar" does not depend on `showAll`, because the drawer has no such button. It is offered only
 * for an account that takes movements and has none yet, so never for a grouping account.
 */
function AccountButtons({
  account,
  actions,
  showAll,
}: {
  account: LedgerAccount
  actions: AccountActions
  showAll: boolean
}) {
  // Blocks only the buttons that write. "Editar" and "Subcuenta" just open the form and stay
  // enabled.
  const disabled = actions.writes.busy
  return (
    <>
      {showAll && (
        <>
          <RowAction onClick={() => actions.edit({ cuenta: account })}>Editar</RowAction>
          {canHaveSubaccounts(account) && (
            <RowAction onClick={() => actions.edit({ padre: account })}>Subcuenta</RowAction>
          )}
          <RowAction disabled={disabled} onClick={() => actions.toggle(account)}>
            {activationButtonLabel(account)}
          </RowAction>
        </>
      )}
      {account.imputable && !account.conMovimientos && (
        <RowAction danger disabled={disabled} onClick={() => actions.remove(account)}>
          Borrar
        </RowAction>
      )}
    </>
  )
}

/** `actions` is undefined for users who may only read. */
type Props = { accounts: LedgerAccount[]; actions?: AccountActions; onOpen: (id: string) => void }

export function ChartTable({ accounts, actions, onOpen }: Props) {
  const [box, width] = useElementWidth()
  // At 900 pixels the table has all four columns and all buttons. At 700 it drops the type and the
  // normal balance but keeps the buttons. At 600 only "Borrar" is left of the buttons.
  const actionsColumn = {
    key: 'acciones',
    header: <span className="sr-only">Acciones</span>,
    render: (account: LedgerAccount) => (
      <RowActions>
        <span className="mr-auto flex gap-1 pr-2">
          {!account.imputable && <Pill>Agrupa</Pill>}
          {!account.activa && <Pill tone="warn">Desactivada</Pill>}
        </span>
        {actions && <AccountButtons account={account} actions={actions} showAll={width >= ALL_BUTTONS_PX} />}
      </RowActions>
    ),
  }
  return (
    <div ref={box}>
      <DataTable
        sticky
        label="Plan de cuentas"
        maxHeight="68vh"
        rows={accounts}
        columns={[...(width < ALL_COLUMNS_PX ? COLUMNS.slice(0, 2) : COLUMNS), actionsColumn]}
        rowKey={({ id }) => id}
        rowClassName={({ activa }) => (activa ? undefined : 'text-muted')}
        onRowClick={({ id }) => onOpen(id)}
        empty="No hay cuentas que coincidan con esa búsqueda."
      />
    </div>
  )
}
