import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { joinWithDots } from '#base/text.ts'
import { useCan } from '#core/access.ts'
import { TableCellsIcon } from '#locale/brivokUiIcons.ts'
import { STOCK_KEYS, warehousesQuery } from '../shared/inventory/queries.ts'
import { OperationalPage } from '../shared/page/OperationalPage.tsx'
import { useIsRefetching } from '../shared/page/useIsRefetching.ts'
import { useOpenTabAndForm } from '../shared/page/useOpenTabAndForm.ts'
import { useWrites } from '../shared/page/useWrites.ts'
import { CatalogueTab } from './catalogue/CatalogueTab.tsx'
import { ProductDetailDrawer } from './catalogue/ProductDetailDrawer.tsx'
import { useCatalogue } from './catalogue/useCatalogue.ts'
import { MovementsTab } from './movements/MovementsTab.tsx'
import { PAGE_KEYS, storesQuery, summaryQuery } from './queries.ts'
import { StockTiles } from './StockTiles.tsx'
import { type StockForm, type StockTab, StockToolbar } from './StockToolbar.tsx'
import { StoresTab } from './stores/StoresTab.tsx'
import { ValuationTab } from './ValuationTab.tsx'
import { WarehousesTab } from './WarehousesTab.tsx'

export function StockPage() {
  const can = useCan()
  const [enabled, editable] = [can('ver_facturacion'), can('editar_datos')]
  const view = useOpenTabAndForm<StockTab, StockForm>('catalogo', editable)
  const writes = useWrites(PAGE_KEYS)
  const refreshing = useIsRefetching(STOCK_KEYS)
  const [productId, setProductId] = useState<string>()

  const summary = useQuery({ ...summaryQuery, enabled })
  const warehouses = useQuery({ ...warehousesQuery, enabled })
  const stores = useQuery({ ...storesQuery, enabled: enabled && view.tab === 'tiendas' })
  const catalogue = useCatalogue(enabled)
  const figures = summary.data
  const search = catalogue.search.trim()

  return (
    <OperationalPage
      icon={TableCellsIcon}
      title="Stock"
      subtitle="Catálogo multidepósito con SKU, variantes, kits, movimientos inmutables y valorización."
      noAccessText={!enabled && 'Pedile a un administrador acceso a la sección de stock e inventario de la empresa.'}
      figures={[summary]}
      refreshing={refreshing}
      writes={writes}
      tiles={
        <StockTiles
          summary={figures}
          onlyLowStock={catalogue.onlyLowStock}
          onWarehouses={() => view.openTab('depositos')}
          onLowStock={() => {
            view.openTab('catalogo')
            catalogue.toggleLowStock()
          }}
        />
      }
      toolbar={
        <StockToolbar
          view={view}
          catalogue={catalogue}
          editable={editable}
          refreshing={refreshing}
          onRefresh={writes.refresh}
        />
      }
      tabs={{
        label: 'Secciones de stock',
        idBase: 'stock',
        value: view.tab,
        onChange: view.openTab,
        items: [
          {
            value: 'catalogo',
            label: 'Catálogo',
            count: figures?.productosActivos,
            content: (
              <CatalogueTab
                catalogue={catalogue}
                writes={writes}
                form={view.form('new')}
                tools={view.form('tools')}
                onOpen={setProductId}
              />
            ),
          },
          {
            value: 'movimientos',
            label: 'Movimientos',
            content: <MovementsTab writes={writes} form={view.form('movimientos')} onOpenProduct={setProductId} />,
          },
          {
            value: 'depositos',
            label: 'Depósitos',
            count: warehouses.data?.length,
            content: <WarehousesTab writes={writes} form={view.form('depositos')} />,
          },
          { value: 'valorizacion', label: 'Valorización', content: <ValuationTab /> },
          {
            value: 'tiendas',
            label: 'Tiendas',
            count: stores.data?.length,
            content: <StoresTab writes={writes} form={view.form('tiendas')} editable={editable} />,
          },
        ],
      }}
      assistant={{
        section: 'stock',
        description: joinWithDots(
          `Vista: ${view.tab}`,
          search && `Búsqueda: "${search}"`,
          catalogue.onlyLowStock && 'Solo bajo stock mínimo',
        ),
      }}
    >
      <ProductDetailDrawer product={catalogue.findProduct(productId)} onClose={() => setProductId(undefined)} />
    </OperationalPage>
  )
}
