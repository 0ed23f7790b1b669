import { useQuery } from '@tanstack/react-query'
import { AmountInput } from '#kit/fields/AmountInput.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import type { TypedAmount } from '#kit/fields/typedAmount.ts'
import { useDraft } from '#kit/fields/useDraft.ts'
import { FormCard } from '../../shared/forms/FormCard.tsx'
import { WarehouseField } from '../../shared/inventory/InventoryFields.tsx'
import { warehousesQuery } from '../../shared/inventory/queries.ts'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import type { Writes } from '../../shared/page/useWrites.ts'
import { posApi } from '../posApi.ts'
import { type CashShift, tillName } from '../records.ts'
import { SCANNED_CODE_ERROR, useHandleMisplacedScans } from '../useHandleMisplacedScans.ts'

const HEADING = {
  title: 'Abrí un turno de caja para empezar a vender',
  description: 'Cada venta descuenta stock del depósito del turno y registra sus cobros por medio de pago.',
}

/** Holds the form for a new shift. Proposes the name and the warehouse of this till's last shift. */
export function useNewShiftDraft(busy: boolean, lastShift?: CashShift) {
  const warehouses = useQuery({ ...warehousesQuery, enabled: Boolean(lastShift) }).data
  const warehouse = warehouses?.find(({ nombre, activo }) => activo && nombre === lastShift?.depositoNombre)
  return useDraft(
    { warehouseId: warehouse?.id ?? '', cajaNombre: lastShift?.cajaNombre ?? 'Caja 1', cash: 0 as TypedAmount },
    { name: 'apertura-caja', busy, keptAcrossViews: true },
  )
}

type Props = {
  draft: ReturnType<typeof useNewShiftDraft>
  writes: Writes
  editable: boolean
  onOpened: (shift: CashShift) => void
}

export function NewShiftCard({ draft, writes, editable, onOpened }: Props) {
  useHandleMisplacedScans(() => writes.showError(SCANNED_CODE_ERROR))
  // Do not let the user open a shift until the warehouses are loaded. Before that, the form shows the main warehouse,
  // which may be wrong for this till.
  const { isLoading } = useQuery(warehousesQuery)
  const { running, busy } = writes

  async function open() {
    const { warehouseId, cajaNombre, cash } = draft.values
    if (cash === 'invalid') return
    const body = { warehouseId: warehouseId || undefined, cajaNombre, saldoInicialCentavos: cash ?? 0 }
    const send = async () => {
      const shift = await posApi.abrirTurno(body)
      onOpened(shift)
      return shift
    }
    const opened = await writes.run('open', send, (shift) => `Turno abierto en ${tillName(shift)}.`)
    // Keep the values, since the next shift is usually opened with the same ones.
    if (opened) draft.restart({})
  }

  if (!editable) {
    return (
      <TitledCard {...HEADING}>
        <p className="px-4.5 pt-1 pb-4.5 text-muted">Necesitás permiso de edición para abrir un turno de caja.</p>
      </TitledCard>
    )
  }
  return (
    <FormCard
      {...HEADING}
      writes={{ running, busy: busy || isLoading }}
      name="open"
      submitLabel="Abrir turno"
      busyLabel="Abriendo…"
      onSubmit={open}
    >
      <WarehouseField
        label="Depósito"
        {...draft.field('warehouseId')}
        onRemoved={() => draft.fill({ warehouseId: '' })}
      />
      <Field label="Nombre de caja">
        <TextInput {...draft.field('cajaNombre')} />
      </Field>
      <Field label="Efectivo inicial ($)">
        <AmountInput {...draft.field('cash')} allowZero />
      </Field>
    </FormCard>
  )
}
