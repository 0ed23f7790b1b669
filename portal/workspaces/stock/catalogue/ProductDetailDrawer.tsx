import { joinWithDots } from '#base/text.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { DetailDrawer, DetailField, DetailFieldGrid, DetailSection } from '#kit/dialogs/DetailDrawer.tsx'
import { centsToMoney } from '../../shared/figures.ts'
import type { StockProduct } from '../../shared/inventory/records.ts'
import { attributesOf, formatQuantityWithUnit } from './productLabels.ts'

export function ProductDetailDrawer({ product, onClose }: { product?: StockProduct; onClose: () => void }) {
  if (!product) return null
  const { sku, categoria, moneda, stockMinimo } = product
  const price = centsToMoney(product.precioCentavos, moneda)
  const attributes = attributesOf(product)
  const stockByWarehouse = product.porDeposito ?? []
  return (
    <DetailDrawer
      open
      onOpenChange={onClose}
      title={product.nombre}
      subtitle={joinWithDots(`SKU ${sku}`, categoria)}
      badge={
        product.bajoMinimo ? (
          <Pill tone="warn">Bajo mínimo</Pill>
        ) : (
          product.stockTotal > 0 && <Pill tone="ok">En stock</Pill>
        )
      }
      amount={price}
    >
      <DetailSection title="Ficha del producto">
        <DetailFieldGrid>
          <DetailField label="SKU" value={sku} copyValue={sku} mono />
          <DetailField label="Unidad" value={product.unidad} />
          <DetailField label="Categoría" value={categoria || null} />
          <DetailField label="Moneda" value={moneda} />
          <DetailField label="Costo unitario" value={centsToMoney(product.costoCentavos, moneda)} mono />
          <DetailField label="Precio de venta" value={price} mono />
          <DetailField label="Stock total" value={formatQuantityWithUnit(product.stockTotal, product)} mono />
          <DetailField
            label="Stock mínimo"
            value={stockMinimo == null ? null : formatQuantityWithUnit(stockMinimo, product)}
            mono
          />
        </DetailFieldGrid>
      </DetailSection>
      {attributes.length > 0 && (
        <DetailSection title="Atributos">
          <DetailFieldGrid>
            {attributes.map(({ name, text }) => (
              <DetailField key={name} label={name} value={text || null} />
            ))}
          </DetailFieldGrid>
        </DetailSection>
      )}
      {stockByWarehouse.length > 0 && (
        <DetailSection title="Stock por depósito">
          <dl className="grid gap-2.5">
            {stockByWarehouse.map(({ warehouseId, depositoNombre, cantidad }) => (
              <div key={warehouseId} className="flex justify-between gap-4">
                <dt className="wrap-anywhere">{depositoNombre}</dt>
                <dd className="figures font-semibold">{formatQuantityWithUnit(cantidad, product)}</dd>
              </div>
            ))}
          </dl>
        </DetailSection>
      )}
    </DetailDrawer>
  )
}
