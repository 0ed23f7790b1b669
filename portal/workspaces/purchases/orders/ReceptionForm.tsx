import { type SubmitEvent, useState } from 'react'
import { formatQuantity, readQuantity } from '../../shared/figures.ts'
import type { FormProps } from '../../shared/forms/FormCard.tsx'
import { QuantityField } from '../../shared/forms/QuantityField.tsx'
import { WriteButton } from '../../shared/forms/WriteButton.tsx'
import { purchasesApi } from '../purchasesApi.ts'
import type { PurchaseOrder } from '../records.ts'
import { received } from './orderSteps.ts'

const focusFirst = (form: HTMLFormElement | null) => form?.querySelector('input')?.focus()

/** For goods that arrive in parts: what stays empty has not arrived yet. */
export function ReceptionForm({ order, writes, onSaved }: FormProps & { order: PurchaseOrder }) {
  const [typed, setTyped] = useState<Record<number, string>>({})
  const awaited = (order.items ?? []).filter(({ cantidad, recibido }) => recibido < cantidad)
  const arrived = awaited
    .filter(({ lineNo }) => typed[lineNo]?.trim())
    .map(({ lineNo }) => ({ lineNo, cantidad: readQuantity(typed[lineNo] ?? '') ?? 0 }))

  async function receive(event: SubmitEvent) {
    event.preventDefault()
    if (await writes.run('reception', () => purchasesApi.recibirOrden(order.id, arrived), received)) onSaved()
  }

  return (
    <form
      ref={focusFirst}
      aria-label="Recibir en parte"
      onSubmit={receive}
      className="grid items-end gap-3 rounded-control bg-soft p-3 sm:grid-cols-2"
    >
      {awaited.map(({ lineNo, nombre, cantidad, recibido }) => (
        <QuantityField
          key={lineNo}
          label={`Llegó de ${nombre}`}
          hint={`Faltan ${formatQuantity(cantidad - recibido)} de ${formatQuantity(cantidad)}.`}
          value={typed[lineNo] ?? ''}
          onChange={(text) => setTyped({ ...typed, [lineNo]: text })}
        />
      ))}
      <WriteButton
        type="submit"
        variant="dark"
        writes={writes}
        name="reception"
        busyLabel="Recibiendo…"
        disabled={!arrived.length || arrived.some(({ cantidad }) => cantidad <= 0)}
        className="col-span-full justify-self-end"
      >
        Recibir lo que llegó
      </WriteButton>
    </form>
  )
}
