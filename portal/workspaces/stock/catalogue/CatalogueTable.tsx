import { Fragment, memo, useDeferredValue } from 'react'
import { joinWithDots } from '#base/text.ts'
import type { Columns } from '#kit/table/columns.ts'
import { AlertCircleIcon } from '#locale/brivokUiIcons.ts'
import { MISSING } from '#locale/formatNumbers.ts'
import { centsToMoney, formatQuantity } from '../../shared/figures.ts'
import type { StockProduct } from '../../shared/inventory/records.ts'
import { RecordTable, TwoLineCell } from '../../shared/page/RecordTable.tsx'
import { attributesOf, formatQuantityWithUnit } from './productLabels.ts'

const formatAttributes = (product: StockProduct) =>
  joinWithDots(...attributesOf(product).map(({ name, text }) => `${name}: ${text}`))

const formatStockByWarehouse = ({ porDeposito }: StockProduct) =>
  joinWithDots(
    ...(porDeposito ?? []).map(({ depositoNombre, cantidad }) => `${depositoNombre}: ${formatQuantity(cantidad)}`),
  )

/**
 * Shows the stock of each warehouse in one line, which is truncated if it is too long. Each quantity is an inline
 * block, so that the browser hides it completely: half a quantity would look like a smaller one.
 */
const renderStockByWarehouse = (product: StockProduct) =>
  product.porDeposito?.length ? (
    <div title={formatStockByWarehouse(product)} className="ml-auto @3xl:block hidden @5xl:max-w-104 max-w-36 truncate">
      {product.porDeposito.map(({ warehouseId, depositoNombre, cantidad }, index) => (
        <Fragment key={warehouseId}>
          {index > 0 && ' · '}
          {depositoNombre}: <span className="inline-block">{formatQuantity(cantidad)}</span>
        </Fragment>
      ))}
    </div>
  ) : undefined

const formatPrice = ({ precioCentavos, moneda }: StockProduct) => centsToMoney(precioCentavos, moneda)
const renderName = ({ nombre }: StockProduct) => <div className="wrap-anywhere min-w-36 font-semibold">{nombre}</div>

function renderStock(product: StockProduct) {
  const quantity = formatQuantityWithUnit(product.stockTotal, product)
  if (!product.bajoMinimo) return quantity
  return (
    <span title="Bajo mínimo" className="flex items-center justify-end gap-1 font-bold text-warn">
      <AlertCircleIcon />
      <span className="sr-only">Bajo mínimo: </span>
      {quantity}
    </span>
  )
}

const COLUMNS: Columns<StockProduct> = [
  { key: 'sku', header: 'SKU', render: ({ sku }) => <span className="figures text-muted">{sku}</span> },
  {
    key: 'name',
    header: 'Producto',
    render: (product) => <TwoLineCell secondLine={formatAttributes(product)}>{renderName(product)}</TwoLineCell>,
  },
  { key: 'category', header: 'Categoría', render: ({ categoria }) => categoria || MISSING },
  {
    key: 'stock',
    header: 'Stock',
    align: 'right',
    render: (product) => <TwoLineCell secondLine={renderStockByWarehouse(product)}>{renderStock(product)}</TwoLineCell>,
  },
  {
    key: 'cost',
    header: 'Costo',
    align: 'right',
    render: ({ costoCentavos, moneda }) => centsToMoney(costoCentavos, moneda),
  },
  { key: 'price', header: 'Precio', align: 'right', render: formatPrice },
]

const NARROW_COLUMNS: Columns<StockProduct> = [
  {
    key: 'name',
    header: 'Producto',
    render: (product) => (
      <TwoLineCell secondLine={joinWithDots(product.sku, product.categoria, formatAttributes(product))}>
        {renderName(product)}
      </TwoLineCell>
    ),
  },
  {
    key: 'stock',
    header: 'Stock y precio',
    align: 'right',
    render: (product) => <TwoLineCell secondLine={formatPrice(product)}>{renderStock(product)}</TwoLineCell>,
  },
]

const MemoizedTable = memo(RecordTable<StockProduct>)

/**
 * Shows the products. New results are rendered with low priority, so that they do not delay typing in the search box.
 */
export function CatalogueTable({ products, onOpen }: { products: StockProduct[]; onOpen: (id: string) => void }) {
  const rows = useDeferredValue(products)
  return (
    <MemoizedTable label="Productos" rows={rows} columns={COLUMNS} narrowColumns={NARROW_COLUMNS} onOpen={onOpen} />
  )
}
