import { useQuery } from '@tanstack/react-query'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import { parseQuantity } from '../../shared/figures.ts'
import { FormCard } from '../../shared/forms/FormCard.tsx'
import { LabelSelect } from '../../shared/forms/LabelSelect.tsx'
import { QuantityField } from '../../shared/forms/QuantityField.tsx'
import { inventoryApi, pricesOf } from '../../shared/inventory/inventoryApi.ts'
import { allProductsQuery } from '../../shared/inventory/queries.ts'
import type { PriceUpdate } from '../../shared/inventory/records.ts'
import type { Writes } from '../../shared/page/useWrites.ts'

export function PriceUpdateForm({ writes }: { writes: Writes }) {
  const { data } = useQuery(allProductsQuery)
  const draft = useDraft(
    { categoria: '', campo: 'precio' as PriceUpdate['campo'], porcentaje: '' },
    { name: 'precios', busy: writes.running === 'prices', keptAcrossViews: true, relatedData: data && pricesOf(data) },
  )

  async function applyUpdate() {
    const { categoria, campo, porcentaje } = draft.values
    const update = { categoria: categoria || undefined, campo, porcentaje: parseQuantity(porcentaje) }
    const send = () => inventoryApi.actualizarPreciosMasivo(update, draft.snapshot)
    if (await writes.run('prices', send, ({ actualizados }) => `Se actualizaron ${actualizados} producto(s).`))
      draft.reset()
  }

  return (
    <FormCard
      title="Actualización masiva de precios o costos"
      description="Ajusta por porcentaje todos los productos activos (o de una categoría) que ya tengan importe cargado."
      writes={writes}
      name="prices"
      variant="outline"
      submitLabel="Aplicar"
      busyLabel="Aplicando…"
      onSubmit={applyUpdate}
    >
      <Field label="Categoría (vacío = todas)" className="@sm:col-span-2">
        <TextInput {...draft.field('categoria')} />
      </Field>
      <Field label="Qué cambia">
        <LabelSelect {...draft.choice('campo')} labels={{ precio: 'Precio de venta', costo: 'Costo' }} />
      </Field>
      <QuantityField label="% (ej. 10 o -5)" required allowNegative {...draft.field('porcentaje')} />
    </FormCard>
  )
}
