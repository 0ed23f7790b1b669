import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import type { InvoiceCurrency, InvoicingProduct, InvoicingSetup } from '#core/api/invoicing/setupRecords.ts'
import { AmountInput } from '#kit/fields/AmountInput.tsx'
import { Checkbox } from '#kit/fields/Checkbox.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { renderOptions } from '#kit/fields/renderOptions.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import type { TypedAmount } from '#kit/fields/typedAmount.ts'
import { LabelSelect } from '../../shared/forms/LabelSelect.tsx'
import { createVatChoices, parseVatChoice, toVatChoice } from '../invoice/vatChoice.ts'
import { RecordFormCard } from '../parts/RecordFormCard.tsx'
import type { PageActionProps } from '../parts/useCardAction.ts'
import { useRecordForm } from '../parts/useRecordForm.ts'
import { KIND_LABELS } from './catalogue.ts'
import { ProductList } from './ProductList.tsx'

type TypedProduct = Partial<Omit<InvoicingProduct, 'unitPriceCents'>> & { unitPriceCents: TypedAmount }

const PRODUCT_FORM_OPTIONS = {
  blank: { taxType: 'taxed', kind: 'product', unitPriceCents: null } as TypedProduct,
  name: 'producto',
  fetchRows: async (): Promise<TypedProduct[]> => (await invoicingApi.setup()).products,
  // Price and currency belong together, and so do the two VAT fields. If a colleague has changed only the currency,
  // `merged` would contain the user's price in pesos as dollars. `typed` contains both fields as the user saw them.
  send: (merged: TypedProduct, typed: Partial<TypedProduct>) => invoicingApi.saveProduct({ ...merged, ...typed }),
}
const CURRENCY_LABELS = { ARS: 'Pesos argentinos', USD: 'Dólares estadounidenses' }

export function ProductsTab({ setup, run, busy }: PageActionProps & { setup: InvoicingSetup }) {
  const form = useRecordForm(PRODUCT_FORM_OPTIONS, { run, busy })
  const { values: product, change } = form
  const currency = product.currency || 'ARS'
  return (
    <div className="grid @4xl:grid-cols-[minmax(0,1fr)_27rem] grid-cols-1 items-start gap-3.5">
      <ProductList products={setup.products} chosenId={product.id} onChoose={form.open} />
      <RecordFormCard
        title={product.id ? 'Editar producto' : 'Nuevo producto o servicio'}
        form={form}
        saveLabel="Guardar producto"
        canEdit={setup.canEdit}
        onSave={form.save}
      >
        <Field label="Nombre" required className="col-span-full">
          <TextInput value={product.name} onChange={(name) => change({ name })} />
        </Field>
        <Field label="Código del producto">
          <TextInput value={product.sku} onChange={(sku) => change({ sku })} />
        </Field>
        <Field label="Tipo">
          <LabelSelect
            labels={KIND_LABELS}
            value={product.kind ?? 'product'}
            onChange={({ target }) => change({ kind: target.value as InvoicingProduct['kind'] })}
          />
        </Field>
        <Field label="Moneda del precio">
          <LabelSelect
            labels={CURRENCY_LABELS}
            value={currency}
            onChange={({ target }) => change({ currency: target.value as InvoiceCurrency, unitPriceCents: null })}
          />
        </Field>
        <Field label="Precio sin IVA">
          <AmountInput
            allowZero
            currency={currency}
            placeholder="Sin importe informado"
            value={product.unitPriceCents ?? null}
            // Save the price together with its currency, because a colleague may have changed the currency since.
            onChange={(unitPriceCents) => change({ unitPriceCents, ...(product.id && { currency }) })}
          />
        </Field>
        <Field label="IVA">
          <Select value={toVatChoice(product) ?? ''} onChange={({ target }) => change(parseVatChoice(target.value))}>
            {renderOptions(createVatChoices(setup.vat, 'Sin informar'))}
          </Select>
        </Field>
        <Field label="Unidad">
          <TextInput value={product.unit ?? 'unidad'} onChange={(unit) => change({ unit })} />
        </Field>
        <Checkbox
          label="Producto activo"
          checked={product.active !== false}
          onChange={(active) => change({ active })}
          className="col-span-full"
        />
      </RecordFormCard>
    </div>
  )
}
