import { useQuery } from '@tanstack/react-query'
import { Pill } from '#core/ui/Pill.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { FormCard, type FormProps } from '../shared/forms/FormCard.tsx'
import { FormPanel } from '../shared/forms/FormPanel.tsx'
import { inventoryApi } from '../shared/inventory/inventoryApi.ts'
import { warehousesQuery } from '../shared/inventory/queries.ts'
import type { Warehouse } from '../shared/inventory/records.ts'
import { PlainList, PlainListItem } from '../shared/page/PlainList.tsx'
import { TitledCard } from '../shared/page/TitledCard.tsx'
import type { FormSwitch } from '../shared/page/useOpenTabAndForm.ts'
import type { Writes } from '../shared/page/useWrites.ts'

function WarehouseForm({ writes, onSaved }: FormProps) {
  const draft = useDraft(
    { codigo: '', nombre: '', direccion: '', principal: false },
    { name: 'deposito', busy: writes.running === 'warehouse', keptAcrossViews: true },
  )

  async function save() {
    const send = () => inventoryApi.guardarDeposito(draft.values)
    if (!(await writes.run('warehouse', send, ({ nombre }) => `Depósito ${nombre} guardado.`))) return
    draft.reset()
    onSaved()
  }

  return (
    <FormCard
      title="Nuevo depósito o local"
      writes={writes}
      name="warehouse"
      submitLabel="Guardar depósito"
      busyLabel="Guardando…"
      onSubmit={save}
    >
      <Field label="Código (ej. LOC-PAL)" required>
        <TextInput {...draft.field('codigo')} />
      </Field>
      <Field label="Nombre" required>
        <TextInput {...draft.field('nombre')} />
      </Field>
      <Field label="Dirección (opcional)" className="@sm:col-span-2">
        <TextInput {...draft.field('direccion')} />
      </Field>
    </FormCard>
  )
}

function WarehouseLine({ codigo, nombre, direccion, principal, activo }: Warehouse) {
  return (
    <PlainListItem detail={direccion} end={activo ? <Pill tone="ok">Activo</Pill> : <Pill>Inactivo</Pill>}>
      <span className="font-medium text-caption text-muted">{codigo}</span>
      {nombre}
      {principal && <Pill tone="accent">Principal</Pill>}
    </PlainListItem>
  )
}

export function WarehousesTab({ writes, form }: { writes: Writes; form: FormSwitch }) {
  return (
    <>
      <FormPanel form={form}>
        <WarehouseForm writes={writes} onSaved={form.close} />
      </FormPanel>
      <TitledCard title="Depósitos configurados">
        <ScreenState keepsData query={useQuery(warehousesQuery)} empty="Todavía no hay depósitos configurados.">
          {(warehouses) => (
            <PlainList>
              {warehouses.map((warehouse) => (
                <WarehouseLine key={warehouse.id} {...warehouse} />
              ))}
            </PlainList>
          )}
        </ScreenState>
      </TitledCard>
    </>
  )
}
