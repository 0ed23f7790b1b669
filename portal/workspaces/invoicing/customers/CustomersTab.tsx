import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { useDeferredValue, useState } from 'react'
import { useSearchParams } from 'react-router'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { SearchBox } from '#kit/fields/SearchBox.tsx'
import { closeFormsAfterConfirmation } from '#kit/fields/useLeaveCheck.ts'
import { DownloadIcon, PlusIcon } from '#locale/brivokUiIcons.ts'
import { FilterChips } from '../../shared/page/FilterChips.tsx'
import { ListAndDetail, useIsWideWindow } from '../parts/ListAndDetail.tsx'
import { useSelectedRecord } from '../parts/useSelectedRecord.ts'
import { CustomerList } from './CustomerList.tsx'
import { CustomerLoader } from './CustomerLoader.tsx'
import { type CustomerSheetNavigation, CustomerWorkspace } from './CustomerWorkspace.tsx'
import { CUSTOMER_STATUS_FILTERS, exportCustomersCsv } from './customerSearch.ts'
import { emptyCustomerSheet } from './customerSheet.ts'

/** The selected id while a new customer is being created. */
const NEW_CUSTOMER = '(new)'

type Props = CustomerSheetNavigation & { initialId: string | null }

function CustomerListAndSheet({ initialId, ...navigation }: Props) {
  const [search, setSearch] = useState({ q: '', active: 'active', page: 1 })
  const deferredSearch = useDeferredValue(search)
  const customers = useQuery({
    queryKey: ['invoicing', 'customers', deferredSearch],
    queryFn: ({ signal }) => invoicingApi.customers(deferredSearch, signal),
    placeholderData: keepPreviousData,
  })
  const choice = useSelectedRecord(initialId)
  const sideBySide = useIsWideWindow(1024)
  const isVeryWide = useIsWideWindow()
  const exporting = useAction()

  const { data, isPlaceholderData } = customers
  const firstId = data?.items[0]?.id
  if (sideBySide && firstId && !choice.id && !isPlaceholderData) choice.choose(firstId)
  // If the selected page no longer exists, show the last page. For example, its only customer may have been
  // deactivated.
  const lastPage = Math.max(1, data?.pages ?? 1)
  if (data && !isPlaceholderData && deferredSearch === search && search.page > lastPage)
    setSearch({ ...search, page: lastPage })

  const chooseCustomer = (id?: string) =>
    id !== choice.id && void closeFormsAfterConfirmation('page', () => choice.choose(id))

  return (
    <>
      <div hidden={!sideBySide && Boolean(choice.id)} className="flex flex-wrap items-center gap-2 print:hidden">
        <SearchBox
          label="Buscar clientes"
          placeholder="Buscar por nombre, CUIT o correo…"
          clearLabel="Limpiar búsqueda"
          value={search.q}
          onChange={(q) => setSearch({ ...search, q, page: 1 })}
          className="flex-1 basis-64 sm:max-w-80"
        />
        <FilterChips
          label="Filtrar por estado"
          chips={CUSTOMER_STATUS_FILTERS}
          value={search.active}
          onChange={(active) => setSearch({ ...search, active, page: 1 })}
        />
        <div className="ml-auto flex flex-wrap gap-2">
          {firstId && navigation.setup.canExport && (
            <ActionButton
              aria-disabled={exporting.busy}
              onClick={() => exporting.run(() => exportCustomersCsv(search))}
            >
              <DownloadIcon />
              {exporting.busy ? 'Exportando…' : 'Exportar CSV'}
            </ActionButton>
          )}
          {navigation.setup.canEdit && (
            <ActionButton onClick={() => chooseCustomer(NEW_CUSTOMER)}>
              <PlusIcon />
              Nuevo cliente
            </ActionButton>
          )}
        </div>
      </div>
      <ActionLine {...exporting} />
      <ListAndDetail
        choice={{ ...choice, choose: chooseCustomer }}
        sideBySide={sideBySide}
        listWidth={isVeryWide ? 320 : 264}
        backLabel="Volver a la cartera"
        placeholderTitle="Elegí un cliente"
        placeholder="Seleccioná un cliente de la lista para ver sus datos fiscales, contactos, sedes, cuenta corriente y comprobantes."
        list={
          <CustomerList
            customers={customers}
            chosenId={choice.id}
            page={search.page}
            onChoose={chooseCustomer}
            onPage={(page) => setSearch({ ...search, page })}
          />
        }
      >
        {(id) =>
          id === NEW_CUSTOMER ? (
            <CustomerWorkspace {...navigation} sheet={emptyCustomerSheet} onCreated={choice.choose} />
          ) : (
            <CustomerLoader {...navigation} id={id} />
          )
        }
      </ListAndDetail>
    </>
  )
}

/**
 * The tab "Clientes". It shows the customer whose id is in the URL. The key resets the tab when a link opens another
 * customer.
 */
export function CustomersTab(navigation: CustomerSheetNavigation) {
  const id = useSearchParams()[0].get('customer')
  return <CustomerListAndSheet key={id} initialId={id} {...navigation} />
}
