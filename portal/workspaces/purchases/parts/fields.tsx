import { useQuery } from '@tanstack/react-query'
import { type ReactNode, useEffect, useEffectEvent, useMemo } from 'react'
import { Field } from '#kit/fields/Field.tsx'
import { type ChoiceFieldProps, type Choices, RecordChoice } from '../../shared/forms/RecordChoice.tsx'
import { type SelectProps, WordSelect } from '../../shared/forms/WordSelect.tsx'
import { ordersQuery, suppliersQuery } from '../queries.ts'
import type { PurchaseOrder } from '../records.ts'
import { SUPPLIER_PAYMENT_METHODS } from '../words.ts'

export function SupplierField(props: Omit<ChoiceFieldProps, 'label'> & { label?: ReactNode }) {
  const query = useQuery(suppliersQuery)
  const { data } = query
  const choices = useMemo((): Choices | undefined => data?.map(({ id, nombre }) => [id, nombre]), [data])
  return (
    <RecordChoice
      label="Proveedor"
      emptyLabel="Elegí un proveedor…"
      {...props}
      query={query}
      choices={choices}
      failure="No pudimos cargar los proveedores."
      none="Cargá el primero en la pestaña «Proveedores»."
    />
  )
}

type OrderProps = Omit<ChoiceFieldProps, 'onChange'> & {
  supplierId: string
  offered?: (order: PurchaseOrder) => boolean
  describe: (order: PurchaseOrder) => string
  onChange: (order?: PurchaseOrder) => void
  /** In place of `onChange`, for an order that has left the list, as with another company. */
  onGone?: () => void
}

/** One of a supplier's purchase orders, or none. */
export function OrderField({ supplierId, offered = () => true, describe, onChange, onGone, ...props }: OrderProps) {
  const query = useQuery(ordersQuery)
  // The chosen one stays when somebody else pays or cancels it: the field must not read "on account" and send it.
  const orders = query.data
    ?.filter(
      (order) =>
        order.id === props.value || (order.supplierId === supplierId && order.estado !== 'cancelada' && offered(order)),
    )
    // What is still owed comes first: a supplier of years has dozens of paid orders.
    .sort((a, b) => Number(b.saldoCentavos > 0) - Number(a.saldoCentavos > 0))
  // The field reads "on account" then, and the form must not send the order all the same.
  const isGone = Boolean(props.value && orders && !orders.some(({ id }) => id === props.value))
  const drop = useEffectEvent(() => (onGone ?? onChange)())
  useEffect(() => {
    if (isGone) drop()
  }, [isGone])
  return (
    <RecordChoice
      {...props}
      onChange={(chosen) => onChange(orders?.find(({ id }) => id === chosen))}
      query={query}
      choices={orders?.map((order) => [order.id, describe(order)])}
      failure="No pudimos cargar las órdenes de compra."
    />
  )
}

export const MethodField = (select: SelectProps) => (
  <Field label="Medio de pago">
    <WordSelect {...select} words={SUPPLIER_PAYMENT_METHODS} />
  </Field>
)
