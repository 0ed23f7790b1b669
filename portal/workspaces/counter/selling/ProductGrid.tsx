import { memo } from 'react'
import { moveFocusByArrowKeys } from '#base/moveFocusByArrowKeys.ts'
import { classNames } from '#core/ui/classNames.ts'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { AlertCircleIcon } from '#locale/brivokUiIcons.ts'
import { centsToMoney, formatQuantity } from '../../shared/figures.ts'
import type { StockProduct } from '../../shared/inventory/records.ts'
import type { ProductIndex } from './productIndex.ts'

type OnAdd = (product: StockProduct) => unknown

type TileProps = { product: StockProduct; tabIndex: number; onAdd: OnAdd }

const ProductTile = memo(function ProductTile({ product, tabIndex, onAdd }: TileProps) {
  return (
    <button
      type="button"
      tabIndex={tabIndex}
      onClick={() => onAdd(product)}
      className="flex min-w-0 flex-col gap-0.5 rounded-control border p-2.5 text-left -outline-offset-2 transition-colors hover:bg-soft"
    >
      <span className="wrap-anywhere text-balance font-semibold text-compact">{product.nombre}</span>
      <span className="wrap-anywhere text-caption text-muted">
        {product.sku && `${product.sku} · `}
        <span className={classNames('inline-block', product.bajoMinimo && 'text-warn')}>
          {product.bajoMinimo && (
            <>
              <AlertCircleIcon className="mr-0.5 inline size-3.5 align-text-bottom" />
              <span className="sr-only">Bajo mínimo: </span>
            </>
          )}
          <span>{`Stock ${formatQuantity(product.stockTotal)} ${product.unidad}`}</span>
        </span>
      </span>
      <span className="figures mt-auto pt-1 font-bold text-card">
        {centsToMoney(product.precioCentavos, product.moneda)}
      </span>
    </button>
  )
})

type Props = { productIndex: ProductIndex; search: string; category: string; onAdd: OnAdd }

/**
 * The product buttons. Together they are one tab stop, so that the Tab key quickly reaches the card of the last sale.
 */
export const ProductGrid = memo(function ProductGrid({ productIndex, search, category, onAdd }: Props) {
  const products = productIndex.search(search, category)
  if (!products.length) return <EmptyState>No encontramos productos con ese criterio.</EmptyState>
  return (
    <div
      role="toolbar"
      aria-label="Productos"
      onKeyDown={moveFocusByArrowKeys}
      className="grid @4xl:grid-cols-[repeat(auto-fill,minmax(10rem,1fr))] grid-cols-[repeat(auto-fill,minmax(8rem,1fr))] gap-2"
    >
      {products.map((product, index) => (
        <ProductTile key={product.id} product={product} tabIndex={index ? -1 : 0} onAdd={onAdd} />
      ))}
    </div>
  )
})
