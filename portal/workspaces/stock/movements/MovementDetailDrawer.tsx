import { joinWithDots } from '#base/text.ts'
import { Button } from '#core/ui/Button.tsx'
import { DetailDrawer, DetailField, DetailFieldGrid, DetailSection } from '#kit/dialogs/DetailDrawer.tsx'
import { formatRecordedDay } from '#locale/formatDates.ts'
import { formatCentsForInput } from '#locale/formatNumbers.ts'
import { centsToMoney } from '../../shared/figures.ts'
import type { StockMovement, StockProduct } from '../../shared/inventory/records.ts'
import { formatSignedQuantity, MOVEMENT_TYPE_LABELS, MovementPill } from './movementLabels.tsx'

type Props = {
  movement: StockMovement
  /** The product of the movement. Undefined if it is no longer in the catalogue, or if the catalogue failed to load. */
  product?: StockProduct
  onClose: () => void
  onOpenProduct: (id: string) => void
}

export function MovementDetailDrawer({ movement, product, onClose, onOpenProduct }: Props) {
  const { sku, productoNombre, depositoNombre, costoUnitarioCentavos: cost, referencia, notas } = movement
  const day = formatRecordedDay(movement.fecha)

  function showProduct() {
    onClose()
    onOpenProduct(movement.productId)
  }

  return (
    <DetailDrawer
      open
      onOpenChange={onClose}
      title={productoNombre}
      subtitle={joinWithDots(day, depositoNombre)}
      badge={<MovementPill movement={movement} />}
      amount={formatSignedQuantity(movement)}
      footer={
        product && (
          <Button variant="dark" onClick={showProduct}>
            Ver ficha del producto
          </Button>
        )
      }
    >
      <DetailSection title="Detalle del movimiento">
        <DetailFieldGrid>
          <DetailField label="Fecha" value={day} mono />
          <DetailField label="Tipo" value={MOVEMENT_TYPE_LABELS[movement.tipo]} />
          <DetailField label="Producto" value={productoNombre} />
          <DetailField label="SKU" value={sku} copyValue={sku} />
          <DetailField label="Depósito" value={depositoNombre} />
          <DetailField label="Cantidad" value={formatSignedQuantity(movement)} mono />
          {cost != null && (
            // Only the product contains the currency. Without it, show the amount without a symbol, so that dollars are
            // never shown as pesos.
            <DetailField
              label="Costo unitario"
              value={product ? centsToMoney(cost, product.moneda) : formatCentsForInput(cost)}
              mono
            />
          )}
          <DetailField label="Registrado por" value={movement.actor || null} />
          <DetailField label="Referencia" value={referencia || null} copyValue={referencia} full />
          {notas && <DetailField label="Notas" value={notas} full />}
        </DetailFieldGrid>
      </DetailSection>
    </DetailDrawer>
  )
}
