import { StatTile } from '#kit/page/StatTile.tsx'
import { AlertCircleIcon, ConfirmIcon, StoreIcon, TableCellsIcon } from '#locale/brivokUiIcons.ts'
import { formatQuantity } from '../shared/figures.ts'
import type { StockSummary } from '../shared/inventory/records.ts'
import { TileButton } from '../shared/page/TileButton.tsx'

type Props = { summary?: StockSummary; onlyLowStock: boolean; onWarehouses: () => void; onLowStock: () => void }

/** Returns the color and hint of the tile. If the count is unknown, the tile must not say that all is well. */
function lowStockTileProps(count: number | undefined) {
  if (count === undefined) return {}
  return count > 0
    ? ({ tone: 'amber', detail: <span className="text-warn">Tocá para filtrar faltantes</span> } as const)
    : ({ tone: 'green', detail: 'Todo por encima del mínimo' } as const)
}

export function StockTiles({ summary, onlyLowStock, onWarehouses, onLowStock }: Props) {
  return (
    <>
      <StatTile
        label="Productos activos"
        value={formatQuantity(summary?.productosActivos)}
        detail="En catálogo"
        icon={TableCellsIcon}
      />
      <StatTile
        label="Unidades en stock"
        value={formatQuantity(summary?.unidadesTotales)}
        detail="Suma en todos los depósitos"
        icon={ConfirmIcon}
      />
      <TileButton
        label="Depósitos activos"
        value={formatQuantity(summary?.depositosActivos)}
        detail="Locales y depósitos"
        icon={StoreIcon}
        onClick={onWarehouses}
      />
      <TileButton
        label="Bajo stock mínimo"
        value={formatQuantity(summary?.bajoMinimo)}
        {...lowStockTileProps(summary?.bajoMinimo)}
        icon={AlertCircleIcon}
        ring="warn"
        pressed={onlyLowStock}
        onClick={onLowStock}
      />
    </>
  )
}
