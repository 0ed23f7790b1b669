import { useQuery } from '@tanstack/react-query'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import { formatQuantity, parseQuantity } from '../../shared/figures.ts'
import { FormCard, type FormProps } from '../../shared/forms/FormCard.tsx'
import { LabelSelect } from '../../shared/forms/LabelSelect.tsx'
import { QuantityField } from '../../shared/forms/QuantityField.tsx'
import { ProductField, WarehouseField } from '../../shared/inventory/InventoryFields.tsx'
import { inventoryApi } from '../../shared/inventory/inventoryApi.ts'
import type { NewMovement } from '../../shared/inventory/records.ts'
import { movementsQuery } from '../queries.ts'
import { bookMovementOnce } from './bookMovementOnce.ts'

/** The fields to reset after a save. The next movement is often of the same product. */
export const CLEARED_AFTER_SAVE = { cantidad: '1', referencia: '' }

export function MovementForm({ writes, onSaved }: FormProps) {
  const displayedIds = useQuery(movementsQuery).data?.map(({ id }) => id)
  const draft = useDraft(
    {
      tipo: 'entrada' as NewMovement['tipo'],
      productId: '',
      warehouseId: '',
      notas: '',
      ...CLEARED_AFTER_SAVE,
    },
    {
      name: 'movimiento-stock',
      busy: writes.running === 'movement',
      keptAcrossViews: true,
      relatedData: displayedIds,
    },
  )
  const { tipo } = draft.values

  async function registerMovement() {
    const { warehouseId, cantidad, ...asChosen } = draft.values
    const movement = { ...asChosen, warehouseId: warehouseId || undefined, cantidad: parseQuantity(cantidad) }
    const send = () =>
      bookMovementOnce(tipo, movement, draft.snapshot, () => inventoryApi.registrarMovimiento(movement))
    const booked = await writes.run(
      'movement',
      send,
      ({ stockActual }) => `Movimiento registrado. Stock total actual: ${formatQuantity(stockActual)}.`,
    )
    if (!booked) return
    draft.restart(CLEARED_AFTER_SAVE)
    onSaved()
  }

  return (
    <FormCard
      title="Registrar entrada, salida o ajuste"
      description="Cada movimiento queda guardado de forma inmutable en el historial."
      writes={writes}
      name="movement"
      submitLabel="Registrar"
      busyLabel="Registrando…"
      onSubmit={registerMovement}
    >
      <Field label="Tipo">
        <LabelSelect
          {...draft.choice('tipo')}
          labels={{ entrada: 'Entrada', salida: 'Salida', ajuste: 'Ajuste (+ o -)' }}
        />
      </Field>
      <ProductField label="Producto" required {...draft.field('productId')} />
      <WarehouseField
        label="Depósito"
        {...draft.field('warehouseId')}
        onRemoved={() => draft.fill({ warehouseId: '' })}
      />
      <QuantityField label="Cantidad" required allowNegative={tipo === 'ajuste'} {...draft.field('cantidad')} />
      <Field label="Referencia (ej. Remito, OC)" className="col-span-full">
        <TextInput {...draft.field('referencia')} />
      </Field>
    </FormCard>
  )
}
