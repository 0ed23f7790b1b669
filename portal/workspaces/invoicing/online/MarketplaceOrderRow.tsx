/*
 * Renders one marketplace order as a table row, with an optional second row for its products. The
 * main row shows status, amount and customer, and leaves the voucher cell to `OrderVoucher`, which
 * decides from the order state and the user's permission which buttons appear. Preparing a draft
 * leads to its page, while refreshing one stays in the table. Both parts get the same `action`, so
 * a request started in one also shows as busy in the other.
 */
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { joinWithDots } from '#base/text.ts'
import { useIsMounted } from '#base/useIsMounted.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { ChevronRightIcon } from '#locale/brivokUiIcons.ts'
import { InvoiceLink, invoiceUrl } from '../parts/InvoiceLink.tsx'
import { commerceApi } from './commerceApi.ts'
import { OrderLines, type OrderProps } from './OrderLines.tsx'
import { describeOrderStatus, formatOrderAmount } from './orderLabels.ts'

/**
 * The dialog names the order because each row can have the same button, and it warns that edits to
 * the draft's lines will be lost.
 */
const draftRefreshDialog = (id: string) => ({
  title: 'Actualizar borrador',
  message: `Pedido ${id}\n\nVolveremos a tomar los datos y precios del pedido original. Los cambios que hiciste en sus conceptos se reemplazarán.`,
  confirm: 'Actualizar borrador',
})

/** The classes that show a row as a card if there is not enough room for five columns. */
const CARD_WHEN_NARROW =
  '@max-3xl:grid grid-cols-[minmax(0,1fr)_auto] gap-x-3 gap-y-1.5 @max-3xl:not-first:border-t @max-3xl:px-4.5 @max-3xl:py-3 @max-3xl:*:border-0 @max-3xl:*:p-0'

/**
 * A paid order without an invoice offers "Preparar borrador". With a draft or rejected invoice it
 * shows the link and "Actualizar borrador", and with an issued one just the link.
 */
function OrderVoucher({ order: { id, status, invoiceId, invoiceState }, accountId, setup, action }: OrderProps) {
  const navigate = useNavigate()
  // A response that arrives after the user has left the table must not open another page.
  const isMounted = useIsMounted()

  // Both buttons depend on this. A cancelled order that already has a draft therefore keeps its
  // link but offers no change.
  const mayPrepare = setup.canEdit && status === 'paid'
  const prepare = () =>
    action.run(async () => {
      // `false` means that an existing draft is not to be replaced. Only `refresh` sends `true`,
      // after the user has confirmed.
      const draft = await commerceApi.prepare(accountId, id, false)
      // The mounted check has to come after the wait, since the user may leave while the request
      // is running. The draft is still created in that case; only the navigation is skipped.
      if (isMounted()) await navigate(invoiceUrl(draft.id))
    })
  async function refresh() {
    // The dialog is awaited outside `action.run`, so the buttons do not turn busy while the user
    // is still deciding, and cancelling sends nothing.
    if (!(await confirmDialog(draftRefreshDialog(id)))) return
    await action.run(() => commerceApi.prepare(accountId, id, true))
  }

  // With an invoice the link is shown even to users who may not edit, so this text needs both
  // conditions to fail.
  if (!invoiceId && !mayPrepare) return <span className="text-muted">Sin comprobante</span>
  return (
    <div className="flex flex-wrap items-center gap-1">
      {invoiceId && <InvoiceLink id={invoiceId} />}
      {mayPrepare && !invoiceId && (
        <ActionButton size="sm" disabled={action.busy} onClick={prepare}>
          Preparar borrador
        </ActionButton>
      )}
      {mayPrepare && (invoiceState === 'draft' || invoiceState === 'rejected') && (
        <ActionButton size="sm" disabled={action.busy} onClick={refresh}>
          Actualizar borrador
        </ActionButton>
      )}
    </div>
  )
}

/**
 * The fragment returns up to two sibling rows, because a table row cannot contain another row. The
 * detail cell spans the five columns of the main row, so `colSpan` must change if a column is
 * added.
 */
export function MarketplaceOrderRow(props: OrderProps) {
  const { order } = props
  // Each row keeps its own open state, so several orders can be expanded at once. `OrderLines` is
  // mounted only while its row is open.
  const [open, setOpen] = useState(false)
  const { label, tone } = describeOrderStatus(order)
  return (
    <>
      <tr data-open={open || undefined} className={CARD_WHEN_NARROW}>
        <td>
          <button
            type="button"
            aria-expanded={open}
            onClick={() => setOpen(!open)}
            className="group/order touch-target rounded-sm text-left @3xl:whitespace-nowrap"
          >
            <span className="figures wrap-anywhere block font-semibold">Pedido {order.id}</span>
            <span className="flex items-center gap-0.5 text-caption text-muted group-hover/order:text-accent">
              {joinWithDots(order.date, open ? 'Ocultar productos' : 'Ver productos')}
              <ChevronRightIcon className="size-3 shrink-0 transition-transform group-aria-expanded/order:rotate-90" />
            </span>
          </button>
        </td>
        <td className="wrap-anywhere col-span-full row-start-2">
          {order.customer || <span className="text-muted">Datos fiscales pendientes</span>}
        </td>
        <td data-align="right" className="figures font-semibold">
          {formatOrderAmount(order.totalCents, order)}
        </td>
        <td className="col-span-full @3xl:w-[28%]">
          <Pill tone={tone}>{label}</Pill>
          {order.error && <p className="wrap-anywhere mt-0.5 text-caption text-warn">{order.error}</p>}
        </td>
        <td className="col-span-full @3xl:w-60">
          <OrderVoucher {...props} />
        </td>
      </tr>
      {open && (
        <tr className="table-detail @max-3xl:block">
          <td colSpan={5} className="@max-3xl:block @max-3xl:border-0 pl-0!">
            <OrderLines {...props} />
          </td>
        </tr>
      )}
    </>
  )
}
