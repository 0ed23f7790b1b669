import { memo } from 'react'
import { classNames } from '#core/ui/classNames.ts'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { centsToMoney, formatQuantity } from '../../shared/figures.ts'
import type { StockProduct } from '../../shared/inventory/records.ts'
import type { Shelf } from './shelf.ts'

type OnAdd = (product: StockProduct) => unknown

const Tile = memo(function Tile({ product, onAdd }: { product: StockProduct; onAdd: OnAdd }) {
  return (
    <button
      type="button"
      onClick={() => onAdd(product)}
      className="flex min-w-0 flex-col gap-0.5 rounded-control border p-2.5 text-left -outline-offset-2 transition-colors hover:bg-soft"
    >
      <span className="wrap-anywhere line-clamp-2 font-semibold text-compact">{product.nombre}</span>
      <span className="wrap-anywhere text-caption text-muted">
        {product.sku && `${product.sku} · `}
        <span className={classNames('inline-block', product.bajoMinimo && 'text-warn')}>
          Stock {formatQuantity(product.stockTotal)} {product.unidad}
        </span>
      </span>
      <span className="figures mt-auto pt-1 font-bold text-card">
        {centsToMoney(product.precioCentavos, product.moneda)}
      </span>
    </button>
  )
})

type Props = { shelf: Shelf; search: string; category: string; onAdd: OnAdd }

export const ProductGrid = memo(function ProductGrid({ shelf, search, category, onAdd }: Props) {
  const products = shelf.shown(search, category)
  if (!products.length) return <EmptyState>No encontramos productos con ese criterio.</EmptyState>
  return (
    <div className="grid @4xl:grid-cols-[repeat(auto-fill,minmax(10rem,1fr))] grid-cols-[repeat(auto-fill,minmax(8rem,1fr))] gap-2">
      {products.map((product) => (
        <Tile key={product.id} product={product} onAdd={onAdd} />
      ))}
    </div>
  )
})
