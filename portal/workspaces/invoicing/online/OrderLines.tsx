/*
 * Lists the products of an order and lets the user link each one to a catalogue product, whose VAT
 * is then used. The choice is not kept here: it is sent to the server, and the select shows the
 * link found in the order data. Links belong to the account, so one choice also counts for its
 * other orders with the same product.
 */
import { useMemo } from 'react'
import type { InvoicingSetup } from '#core/api/invoicing/setupRecords.ts'
import { Field } from '#kit/fields/Field.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { renderRecordOptions } from '../parts/renderRecordOptions.tsx'
import type { InvoicingAction } from '../parts/useInvoicingAction.ts'
import { commerceApi } from './commerceApi.ts'
import { formatOrderAmount, vatLabel } from './orderLabels.ts'
import type { MarketplaceOrder, MarketplaceOrderItem } from './records.ts'

export type OrderProps = { order: MarketplaceOrder; accountId: string; setup: InvoicingSetup; action: InvoicingAction }

function OrderLine({ line, order, accountId, setup, action }: OrderProps & { line: MarketplaceOrderItem }) {
  // A product without a currency counts as ARS, so it is offered for ARS orders but not for USD
  // ones. An order of unknown currency matches no product and offers only one that is already
  // linked.
  const options = useMemo(() => {
    // Keep the linked product in the list even if it is deactivated. Otherwise the line would look unlinked.
    const offered = setup.products.filter(
      ({ id, active, currency }) => id === line.productId || (active && (currency || 'ARS') === order.currency),
    )
    return renderRecordOptions(
      offered.map(({ id = '', name, ...vat }) => ({ id, name: `${name} · ${vatLabel(vat)}` })),
      'Elegí un producto',
    )
  }, [setup.products, order.currency, line.productId])

  // The placeholder has an empty value and is ignored, so a link can be replaced here but not
  // removed.
  function link(productId: string) {
    if (productId) void action.run(() => commerceApi.mapProduct(accountId, { key: line.key, productId }))
  }

  return (
    <li className="grid @xl:grid-cols-[minmax(0,1fr)_minmax(0,24rem)] grid-cols-1 items-center gap-x-6 gap-y-2 py-3">
      <div className="wrap-anywhere">
        <p className="font-semibold">{line.name}</p>
        <p className="figures text-muted text-note">
          {`Cantidad: ${line.quantity} · ${formatOrderAmount(line.priceCents, order)} por unidad`}
        </p>
      </div>
      <Field label="Producto de tu catálogo para el IVA" labelClassName="font-medium text-caption text-muted">
        <Select
          value={line.productId ?? ''}
          disabled={!setup.canEdit}
          busy={action.busy}
          onChange={({ target }) => link(target.value)}
        >
          {options}
        </Select>
      </Field>
    </li>
  )
}

export function OrderLines(props: OrderProps) {
  // Missing and empty items are treated alike, as details that have not arrived yet.
  const lines = props.order.items ?? []
  if (!lines.length)
    return <p className="px-4.5 py-3 text-muted">Todavía no nos llegó el detalle de productos de este pedido.</p>
  // The index is part of the key because two lines of an order may have the same product key.
  return (
    <ul className="divide-y px-4.5">
      {lines.map((line, index) => (
        <OrderLine key={`${index} ${line.key}`} line={line} {...props} />
      ))}
    </ul>
  )
}
