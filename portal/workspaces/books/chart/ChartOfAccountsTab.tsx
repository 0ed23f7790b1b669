/*
 * Shows the chart of accounts of one company, with search, type chips and a switch for deactivated
 * accounts. The query supplies the full list, which is filtered here on each render and passed to
 * the table. A click on a row stores its id and opens the drawer. The table, the drawer and the
 * form share one `useAccountActions`, so a write started in one of them is visible in the others.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { ActionButton } from '#core/ui/Button.tsx'
import { Checkbox } from '#kit/fields/Checkbox.tsx'
import { SearchBox } from '#kit/fields/SearchBox.tsx'
import { ScreenState, STANDALONE_CARD } from '#kit/loading/ScreenState.tsx'
import { TableSkeleton } from '#kit/loading/TableSkeleton.tsx'
import { PlusIcon } from '#locale/brivokUiIcons.ts'
import { FilterChips } from '../../shared/page/FilterChips.tsx'
import { WriteResultAlert } from '../../shared/page/PageAlerts.tsx'
import { dataUnlessFailed } from '../../shared/page/queryState.ts'
import { accountTypeLabels, accountTypeOrder } from '../booksLabels.ts'
import { createAccountFilter } from '../createAccountFilter.ts'
import { TableCard } from '../parts/BooksTable.tsx'
import { BarNotice } from '../parts/notices.tsx'
import { chartOfAccountsQuery } from '../queries.ts'
import { AccountDrawer } from './AccountDrawer.tsx'
import { AccountEditor } from './AccountEditor.tsx'
import { ChartTable } from './ChartTable.tsx'
import { useAccountActions } from './useAccountActions.ts'

/**
 * The chip with the empty value stands for no type filter. The others follow `accountTypeOrder`.
 */
const TYPE_CHIPS = [
  { value: '', label: 'Todas' },
  ...accountTypeOrder.map((value) => ({ value, label: accountTypeLabels[value] })),
]

export function ChartOfAccountsTab({ sociedad, puedeEditar }: { sociedad: string; puedeEditar: boolean }) {
  // Data younger than 15 seconds is reused when the tab is opened again, instead of being fetched
  // once more.
  const chart = useQuery({ ...chartOfAccountsQuery(sociedad), staleTime: 15_000 })
  const actions = useAccountActions(sociedad)
  const [search, setSearch] = useState('')
  const [type, setType] = useState('')
  const [withInactive, setWithInactive] = useState(false)
  // Stores the id and not the account, so that the drawer shows the new data after a refetch. If
  // the account was deleted, the lookup finds nothing and the drawer disappears.
  const [openId, setOpenId] = useState<string>()

  // The empty list lets the filters and the lookup below run while there is no data yet.
  const all = dataUnlessFailed(chart) ?? []
  // All conditions must hold. With the chip "Activo" and the switch off, a deactivated asset
  // account is hidden even if its code matches the search.
  const visibleAccounts = all
    .filter(({ activa, tipo }) => (activa || withInactive) && (!type || tipo === type))
    .filter(createAccountFilter(search))
  // Searches all accounts and not just the visible ones. Otherwise, deactivating an account from
  // its drawer would close the drawer as soon as the filter hid the row.
  const opened = all.find(({ id }) => id === openId)
  // Undefined removes the write buttons from both the table and the drawer.
  const allowedActions = puedeEditar ? actions : undefined

  // The bar shows a write result only while no drawer is open, since the drawer shows the same
  // result itself. Clicking the selected chip again clears the type filter.
  return (
    <>
      <BarNotice>{!opened && <WriteResultAlert writes={actions.writes} />}</BarNotice>
      <ScreenState
        query={chart}
        loading={
          <TableCard>
            <TableSkeleton rows={7} cols={4} label="Cargando el plan de cuentas…" />
          </TableCard>
        }
        empty="Esta empresa todavía no tiene plan de cuentas. Armalo desde el Resumen."
        className={STANDALONE_CARD}
      >
        {() => (
          <>
            <div className="flex flex-wrap items-center gap-x-3 gap-y-2 print:hidden">
              <SearchBox
                label="Buscar una cuenta"
                placeholder="Buscar por código o nombre"
                value={search}
                onChange={setSearch}
                className="w-72 @max-xl:grow"
              />
              <Checkbox label="Mostrar desactivadas" checked={withInactive} onChange={setWithInactive} />
              {puedeEditar && (
                <ActionButton type="button" variant="dark" className="ml-auto" onClick={() => actions.edit({})}>
                  <PlusIcon />
                  Agregar una cuenta
                </ActionButton>
              )}
            </div>
            <TableCard>
              <div className="flex items-center gap-3 pt-3 pr-4.5 pb-1 pl-2.5 print:hidden">
                <FilterChips
                  label="Tipo de cuenta"
                  chips={TYPE_CHIPS}
                  value={type}
                  onChange={(next) => setType(next === type ? '' : next)}
                />
                <span role="status" className="figures ml-auto text-muted text-note">
                  {visibleAccounts.length} de {all.length} cuentas
                </span>
              </div>
              <ChartTable accounts={visibleAccounts} actions={allowedActions} onOpen={setOpenId} />
            </TableCard>
          </>
        )}
      </ScreenState>
      {opened && <AccountDrawer account={opened} actions={allowedActions} onClose={() => setOpenId(undefined)} />}
      {actions.editing && (
        <AccountEditor sociedad={sociedad} edicion={actions.editing} onClose={() => actions.edit(undefined)} />
      )}
    </>
  )
}
