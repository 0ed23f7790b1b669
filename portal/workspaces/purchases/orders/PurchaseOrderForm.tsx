import { useQuery } from '@tanstack/react-query'
import { AmountInput } from '#kit/fields/AmountInput.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import type { TypedAmount } from '#kit/fields/typedAmount.ts'
import { useDraft } from '#kit/fields/useDraft.ts'
import { centsToMoney, parseQuantity } from '../../shared/figures.ts'
import { FormCard, type FormProps } from '../../shared/forms/FormCard.tsx'
import { CurrencyField } from '../../shared/forms/LabelSelect.tsx'
import { QuantityField } from '../../shared/forms/QuantityField.tsx'
import { ProductField, WarehouseField } from '../../shared/inventory/InventoryFields.tsx'
import { allProductsQuery } from '../../shared/inventory/queries.ts'
import { SupplierField } from '../parts/fields.tsx'
import { purchasesApi } from '../purchasesApi.ts'
import { purchaseOrdersQuery } from '../queries.ts'

const LOST_RESPONSE_ADVICE =
  'Quizás la orden ya se creó. Fijate si está en la lista antes de crear otra, para no comprar dos veces.'

/** The fields that are cleared after saving. The others are kept: the next order often goes to the same supplier. */
const BLANK_LINE = { productId: '', nombre: '', cantidad: '1', costo: null as TypedAmount }

export function PurchaseOrderForm({ writes, onSaved }: FormProps) {
  const displayedIds = useQuery(purchaseOrdersQuery).data?.map(({ id }) => id)
  const draft = useDraft(
    { supplierId: '', warehouseId: '', moneda: 'ARS', ...BLANK_LINE },
    { name: 'orden-compra', busy: writes.running === 'order', keptAcrossViews: true, relatedData: displayedIds },
  )
  const { supplierId, warehouseId, moneda, productId, cantidad, costo } = draft.values
  const catalogue = useQuery(allProductsQuery).data
  const findProduct = (productId: string) => catalogue?.find(({ id }) => id === productId)

  function chooseProduct(id: string) {
    const product = findProduct(id)
    draft.change({ productId: id })
    if (!product) return
    draft.change({ nombre: product.nombre })
    // Set the cost together with its currency; otherwise 10 dollars would be ordered as 10 pesos.
    if (product.costoCentavos != null) draft.change({ costo: product.costoCentavos, moneda: product.moneda })
    // This product has no cost. Clear the cost that was filled in for the previous product, but keep a cost that the
    // user typed.
    else if (costo === findProduct(productId)?.costoCentavos) draft.change({ costo: null })
  }

  /**
   * Changes the currency, and keeps a cost that the user typed. The product's own cost is filled in only if it is in
   * this currency.
   */
  function chooseCurrency(chosen: string) {
    const product = findProduct(productId)
    draft.change({ moneda: chosen })
    if (costo === null || costo === product?.costoCentavos)
      draft.change({ costo: chosen === product?.moneda ? (product.costoCentavos ?? null) : null })
  }

  async function createOrder() {
    const product = findProduct(productId)
    const nombre = draft.values.nombre.trim() || product?.nombre
    if (!nombre) return writes.showError('Elegí un producto o escribí la descripción del ítem.')
    if (typeof costo !== 'number') return
    const line = {
      productId: product?.id ?? null,
      sku: product?.sku ?? '',
      nombre,
      cantidad: parseQuantity(cantidad),
      costoUnitarioCentavos: costo,
    }
    const created = await writes.run(
      'order',
      () =>
        purchasesApi.crearOrden(
          { supplierId, warehouseId: warehouseId || undefined, moneda, notas: '', items: [line] },
          draft.confirmCompanyChange,
          draft.snapshot,
        ),
      (order) => `Orden de compra #${order.numero} creada por ${centsToMoney(order.totalCentavos, order.moneda)}.`,
      undefined,
      { advice: LOST_RESPONSE_ADVICE },
    )
    if (!created) return
    draft.restart(BLANK_LINE)
    onSaved()
  }

  return (
    <FormCard
      title="Nueva orden de compra"
      description="Al confirmar la recepción, los productos vinculados al catálogo suman stock en el depósito elegido."
      writes={writes}
      name="order"
      submitLabel="Crear orden"
      busyLabel="Creando…"
      onSubmit={createOrder}
    >
      <SupplierField required {...draft.field('supplierId')} />
      <WarehouseField
        label="Depósito"
        {...draft.field('warehouseId')}
        onRemoved={() => draft.fill({ warehouseId: '' })}
      />
      <ProductField
        label="Producto de stock (opcional)"
        emptyLabel="Sin producto del catálogo"
        value={productId}
        onChange={chooseProduct}
        className="@sm:col-span-2"
      />
      <Field label="Descripción del ítem" required>
        {/* This field may be empty if a product is selected: the order then uses the product's name. */}
        <TextInput {...draft.field('nombre')} required={false} />
      </Field>
      <QuantityField label="Cantidad" required {...draft.field('cantidad')} />
      <Field label={moneda === 'ARS' ? 'Costo unitario ($)' : `Costo unitario (${moneda})`} required>
        <AmountInput {...draft.field('costo')} currency={moneda} allowZero />
      </Field>
      <CurrencyField value={moneda} onChange={({ target }) => chooseCurrency(target.value)} />
    </FormCard>
  )
}
