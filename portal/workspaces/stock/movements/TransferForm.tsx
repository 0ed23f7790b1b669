import { useQuery } from '@tanstack/react-query'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import { parseQuantity } from '../../shared/figures.ts'
import { FormCard, type FormProps } from '../../shared/forms/FormCard.tsx'
import { QuantityField } from '../../shared/forms/QuantityField.tsx'
import { ProductField, WarehouseField } from '../../shared/inventory/InventoryFields.tsx'
import { inventoryApi } from '../../shared/inventory/inventoryApi.ts'
import { movementsQuery } from '../queries.ts'
import { bookMovementOnce } from './bookMovementOnce.ts'
import { CLEARED_AFTER_SAVE } from './MovementForm.tsx'

export function TransferForm({ writes, onSaved }: FormProps) {
  const displayedIds = useQuery(movementsQuery).data?.map(({ id }) => id)
  const draft = useDraft(
    { productId: '', desdeDepositoId: '', haciaDepositoId: '', ...CLEARED_AFTER_SAVE },
    {
      name: 'transferencia-stock',
      busy: writes.running === 'transfer',
      keptAcrossViews: true,
      relatedData: displayedIds,
    },
  )

  async function transfer() {
    const movement = { ...draft.values, cantidad: parseQuantity(draft.values.cantidad) }
    const send = () =>
      bookMovementOnce('transferencia_salida', movement, draft.snapshot, () => inventoryApi.transferir(movement))
    if (!(await writes.run('transfer', send, 'Transferencia entre depósitos registrada.'))) return
    draft.restart(CLEARED_AFTER_SAVE)
    onSaved()
  }

  return (
    <FormCard
      title="Transferir entre depósitos"
      description="Genera salida en origen y entrada en destino en una sola transacción."
      writes={writes}
      name="transfer"
      variant="outline"
      submitLabel="Transferir stock"
      busyLabel="Transfiriendo…"
      onSubmit={transfer}
    >
      <ProductField label="Producto" required {...draft.field('productId')} />
      <QuantityField label="Cantidad" required {...draft.field('cantidad')} />
      <WarehouseField label="Origen" required emptyLabel="Desde depósito…" {...draft.field('desdeDepositoId')} />
      <WarehouseField label="Destino" required emptyLabel="Hacia depósito…" {...draft.field('haciaDepositoId')} />
      <Field label="Referencia (opcional)" className="col-span-full">
        <TextInput {...draft.field('referencia')} />
      </Field>
    </FormCard>
  )
}
