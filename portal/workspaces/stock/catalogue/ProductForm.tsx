import { AmountInput } from '#kit/fields/AmountInput.tsx'
import { focusNextFieldOnEnter } from '#kit/fields/barcodeInput.ts'
import { Field } from '#kit/fields/Field.tsx'
import { renderOptions } from '#kit/fields/renderOptions.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import type { TypedAmount } from '#kit/fields/typedAmount.ts'
import { useDraft } from '#kit/fields/useDraft.ts'
import { parseQuantity } from '../../shared/figures.ts'
import { FormCard, type FormProps } from '../../shared/forms/FormCard.tsx'
import { CurrencyField } from '../../shared/forms/LabelSelect.tsx'
import { QuantityField } from '../../shared/forms/QuantityField.tsx'
import { inventoryApi } from '../../shared/inventory/inventoryApi.ts'
import { type NewProduct, PRODUCT_TYPES, STOCK_UNITS } from '../../shared/inventory/records.ts'

const BLANK = {
  sku: '',
  barcode: '',
  nombre: '',
  categoria: '',
  tipo: 'simple' as NewProduct['tipo'],
  talle: '',
  color: '',
  unidad: 'u',
  moneda: 'ARS',
  costo: null as TypedAmount,
  precio: null as TypedAmount,
  stockMinimo: '0',
}

export function ProductForm({ writes, onSaved }: FormProps) {
  const draft = useDraft(BLANK, { name: 'producto', busy: writes.running === 'product', keptAcrossViews: true })

  async function saveNewProduct() {
    const { talle, color, costo, precio, stockMinimo, ...asTyped } = draft.values
    if (costo === 'invalid' || precio === 'invalid') return
    const minimum = parseQuantity(stockMinimo)
    if (minimum === null) return writes.showError('Escribí el stock mínimo solo con números, por ejemplo 1200 o 2,5.')
    const send = () =>
      inventoryApi.guardarProducto({
        ...asTyped,
        atributos: { talle: talle.trim() || undefined, color: color.trim() || undefined },
        costoCentavos: costo,
        precioCentavos: precio,
        stockMinimo: minimum,
      })
    if (!(await writes.run('product', send, ({ sku }) => `Producto ${sku} guardado.`))) return
    draft.reset()
    onSaved()
  }

  return (
    <FormCard
      title="Nuevo producto, variante o kit"
      description="Dejá costo o precio vacíos si todavía no los tenés: nunca se completan con cero ni se estiman."
      writes={writes}
      name="product"
      submitLabel="Guardar producto"
      busyLabel="Guardando…"
      onSubmit={saveNewProduct}
    >
      <Field label="SKU" required>
        <TextInput {...draft.field('sku')} onKeyDown={focusNextFieldOnEnter} />
      </Field>
      <Field label="Nombre" required>
        <TextInput {...draft.field('nombre')} />
      </Field>
      <Field label="Código de barras (EAN/Code128)">
        <TextInput {...draft.field('barcode')} onKeyDown={focusNextFieldOnEnter} />
      </Field>
      <Field label="Categoría (ej. Indumentaria)">
        {/* A scanner's Enter moves the focus from the barcode field to this field. A second scan must not submit the
            form. */}
        <TextInput {...draft.field('categoria')} onKeyDown={focusNextFieldOnEnter} />
      </Field>
      <Field label="Tipo">
        <Select {...draft.choice('tipo')}>{renderOptions(PRODUCT_TYPES.map((type) => [type, `Tipo: ${type}`]))}</Select>
      </Field>
      <Field label="Talle (opcional)">
        <TextInput {...draft.field('talle')} />
      </Field>
      <Field label="Color (opcional)">
        <TextInput {...draft.field('color')} />
      </Field>
      <div className="grid grid-cols-2 gap-2">
        <Field label="Unidad">
          <Select {...draft.choice('unidad')}>{renderOptions(STOCK_UNITS.map((unit) => [unit, unit]))}</Select>
        </Field>
        <CurrencyField {...draft.choice('moneda')} />
      </div>
      <Field label="Costo sin IVA (opcional)">
        <AmountInput {...draft.field('costo')} currency={draft.values.moneda} allowZero />
      </Field>
      <Field label="Precio de venta (opcional)">
        <AmountInput {...draft.field('precio')} currency={draft.values.moneda} allowZero />
      </Field>
      <QuantityField label="Stock mínimo" {...draft.field('stockMinimo')} />
    </FormCard>
  )
}
