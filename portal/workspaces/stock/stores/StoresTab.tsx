/*
 * Shows the connected online stores and, in a panel above them, the form to connect another one.
 * The list comes from `storesQuery`, and `ScreenState` receives the query together with the text
 * for an empty list. Users who may edit get two buttons per store: one fetches its orders, the
 * other uploads the stock. These writes and the form share one `writes` object, which receives a
 * name for each write.
 */
import { useQuery } from '@tanstack/react-query'
import { Pill } from '#core/ui/Pill.tsx'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { FormPanel } from '../../shared/forms/FormPanel.tsx'
import { WriteButton } from '../../shared/forms/WriteButton.tsx'
import { PlainList, PlainListItem } from '../../shared/page/PlainList.tsx'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import type { FormSwitch } from '../../shared/page/useOpenTabAndForm.ts'
import type { Writes } from '../../shared/page/useWrites.ts'
import { storesQuery } from '../queries.ts'
import { StoreForm } from './StoreForm.tsx'
import { type OnlineStore, storesApi } from './storesApi.ts'

/**
 * Each button pairs a write name with an API call and a function that builds the success message
 * from the checked response.
 */
function SyncButtons({ id, writes }: { id: string; writes: Writes }) {
  // The store's ID is part of the names, so that the writes of two stores can be told apart. `run`
  // and the matching `WriteButton` must get the same name.
  const [ordersWrite, stockWrite] = [`orders ${id}`, `stock ${id}`]
  const fetchOrders = () =>
    writes.run(
      ordersWrite,
      () => storesApi.syncOrders(id),
      ({ nuevos, descontadosStock }) =>
        `Pedidos sincronizados: ${nuevos} nuevo(s), ${descontadosStock} descuento(s) de stock.`,
    )
  const sendStock = () =>
    writes.run(
      stockWrite,
      () => storesApi.syncStock(id),
      ({ actualizados }) => `Stock actualizado en tienda: ${actualizados} SKU(s).`,
    )

  return (
    <>
      <WriteButton compact writes={writes} name={ordersWrite} onClick={fetchOrders}>
        Traer pedidos
      </WriteButton>
      <WriteButton compact writes={writes} name={stockWrite} onClick={sendStock}>
        Subir stock
      </WriteButton>
    </>
  )
}

/**
 * An empty `lastError` renders nothing, so the notice and its separator appear only if there is a
 * text.
 */
const renderStoreDetails = ({ depositoNombre, pedidosImportados, lastError }: OnlineStore) => (
  <>
    Depósito: {depositoNombre} · Pedidos importados: {pedidosImportados}
    {lastError && <span className="text-warn"> · Último aviso: {lastError}</span>}
  </>
)

/**
 * The form is closed through `onSaved`, which `StoreForm` calls only after a successful
 * connection. If `editable` is false, `end` is false too and the rows have no buttons. The panel
 * itself does not look at `editable`, so whoever passes `form` decides whether it can open.
 */
export function StoresTab({ writes, form, editable }: { writes: Writes; form: FormSwitch; editable: boolean }) {
  return (
    <>
      <FormPanel form={form}>
        <StoreForm writes={writes} onSaved={form.close} />
      </FormPanel>
      <TitledCard title="Tiendas conectadas">
        <ScreenState
          keepsData
          query={useQuery(storesQuery)}
          empty="Todavía no conectaste tiendas de Tiendanube, Shopify ni WooCommerce."
        >
          {(stores) => (
            <PlainList>
              {stores.map((store) => (
                <PlainListItem
                  key={store.id}
                  detail={renderStoreDetails(store)}
                  end={editable && <SyncButtons id={store.id} writes={writes} />}
                >
                  {store.nombre}
                  <Pill>{store.provider}</Pill>
                </PlainListItem>
              ))}
            </PlainList>
          )}
        </ScreenState>
      </TitledCard>
    </>
  )
}
