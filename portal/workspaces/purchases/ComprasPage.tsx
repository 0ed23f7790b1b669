/*
 * Draws the purchases page: a row of tabs with one shared search box, refresh button and form
 * toggle, plus a drawer for the record that is open. The page owns the typed text, the opened
 * record and the write helpers, and hands them down to the tab bodies and the drawer. The queries
 * run here as well, because their data feeds the tiles and the counts on the tabs. Permissions are
 * read first, since they decide whether those queries run and whether the form toggle appears.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { joinWithDots } from '#base/text.ts'
import { useCan } from '#core/access.ts'
import { SearchBox } from '#kit/fields/SearchBox.tsx'
import { DocumentTextIcon } from '#locale/brivokUiIcons.ts'
import { FormToggle } from '../shared/forms/FormPanel.tsx'
import { OperationalPage } from '../shared/page/OperationalPage.tsx'
import { RefreshButton } from '../shared/page/RefreshButton.tsx'
import { useIsRefetching } from '../shared/page/useIsRefetching.ts'
import { useOpenTabAndForm } from '../shared/page/useOpenTabAndForm.ts'
import { useWrites } from '../shared/page/useWrites.ts'
import { PurchaseOrdersTab } from './orders/PurchaseOrdersTab.tsx'
import { PurchasesDrawer } from './PurchasesDrawer.tsx'
import { PurchasesTiles } from './PurchasesTiles.tsx'
import type { OpenRecord, TabProps } from './parts/tabProps.ts'
import { PaymentOrdersPanel } from './payment-orders/PaymentOrdersPanel.tsx'
import { PaymentsTab } from './payments/PaymentsTab.tsx'
import {
  PAGE_KEYS,
  PURCHASES_KEYS,
  paymentOrdersQuery,
  paymentsQuery,
  purchaseOrdersQuery,
  suppliersQuery,
} from './queries.ts'
import { SuppliersTab } from './suppliers/SuppliersTab.tsx'

/**
 * Key order here is the order of the tabs on screen. Each key also needs an entry in `lists`,
 * where `tabItem` looks up the count.
 */
const TABS = {
  ordenes: { label: 'Órdenes de compra', find: 'Buscar OC o proveedor…', add: 'Nueva orden', Body: PurchaseOrdersTab },
  ordenes_pago: {
    label: 'Órdenes de pago',
    find: 'Buscar OP, proveedor o estado…',
    add: 'Nueva orden de pago',
    Body: PaymentOrdersPanel,
  },
  proveedores: { label: 'Proveedores', find: 'Buscar proveedor o CUIT…', add: 'Nuevo proveedor', Body: SuppliersTab },
  pagos: { label: 'Pagos', find: 'Buscar pago o referencia…', add: 'Registrar pago', Body: PaymentsTab },
}
type Tab = keyof typeof TABS

export function ComprasPage() {
  const can = useCan()
  // `enabled` gates the queries and the no-access text, while `editable` gates the form toggle, so
  // a user with just the first can read the lists without getting the add button.
  const [enabled, editable] = [can('ver_facturacion'), can('editar_datos')]
  const view = useOpenTabAndForm<Tab>('ordenes', editable)
  const writes = useWrites(PAGE_KEYS)
  const refreshing = useIsRefetching(PURCHASES_KEYS)
  const [typed, setTyped] = useState('')
  // Changing tab does not reset this, so an opened record stays set until `setOpened` is called
  // from a tab or the drawer.
  const [opened, setOpened] = useState<OpenRecord>()
  // "  ACME " becomes "acme", and a box holding just spaces gives an empty search. The box itself
  // keeps the raw text.
  const search = typed.trim().toLowerCase()

  // While a list has no data its count is undefined rather than 0, so an unloaded list is not
  // reported as empty.
  const lists = {
    ordenes: useQuery({ ...purchaseOrdersQuery, enabled }),
    ordenes_pago: useQuery({ ...paymentOrdersQuery, enabled }),
    proveedores: useQuery({ ...suppliersQuery, enabled }),
    // Refetch the payments only if the payments tab or a drawer has already fetched them. This keeps the number on the
    // tab up to date.
    pagos: useQuery({ ...paymentsQuery, enabled: ({ state }) => enabled && state.data !== undefined }),
  }

  function openTab(tab: Tab) {
    // The text is shared by the tabs, so a supplier search would otherwise go on filtering
    // payments. Choosing the current tab again keeps it.
    if (tab !== view.tab) setTyped('')
    view.openTab(tab)
  }

  function tabItem(tab: Tab) {
    const { label, Body } = TABS[tab]
    const props: TabProps = { search, writes, form: view.form(tab), onOpen: setOpened }
    return { value: tab, label, count: lists[tab].data?.length, content: <Body {...props} /> }
  }

  // The toggle is keyed by tab, so React mounts a new one on each tab change and no local state
  // carries over from the previous form.
  return (
    <OperationalPage
      icon={DocumentTextIcon}
      title="Compras"
      subtitle="Proveedores, órdenes de compra con ingreso automático a stock y cuenta corriente por moneda."
      noAccessText={!enabled && 'Pedile a un administrador acceso a la sección de compras de la empresa.'}
      figures={[lists.ordenes, lists.proveedores]}
      refreshing={refreshing}
      writes={writes}
      tiles={<PurchasesTiles orders={lists.ordenes.data} suppliers={lists.proveedores.data} />}
      toolbar={
        <>
          <SearchBox
            label="Buscar en compras"
            placeholder={TABS[view.tab].find}
            value={typed}
            onChange={setTyped}
            className="w-28 grow @5xl:w-60"
          />
          <RefreshButton label="Actualizar compras" refreshing={refreshing} onClick={writes.refresh} />
          {editable && (
            <FormToggle key={view.tab} form={view.form(view.tab)}>
              {TABS[view.tab].add}
            </FormToggle>
          )}
        </>
      }
      providesBarHeight
      tabs={{
        label: 'Secciones de compras',
        idBase: 'compras',
        value: view.tab,
        onChange: openTab,
        items: (Object.keys(TABS) as Tab[]).map(tabItem),
      }}
      assistant={{
        section: 'compras',
        description: joinWithDots(`Vista: ${view.tab}`, search && `Búsqueda: "${search}"`),
      }}
    >
      {opened && <PurchasesDrawer opened={opened} writes={writes} onOpen={setOpened} />}
    </OperationalPage>
  )
}
