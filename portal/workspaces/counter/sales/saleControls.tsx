import { Link } from 'react-router'
import { buttonVariants } from '#core/ui/Button.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { WriteButton } from '../../shared/forms/WriteButton.tsx'
import { isSaleCompleted, type PosSale } from '../records.ts'
import type { SaleActions } from './useSaleActions.ts'

export const SaleStatePill = ({ sale }: { sale: PosSale }) =>
  isSaleCompleted(sale) ? <Pill tone="ok">Completada</Pill> : <Pill tone="bad">Anulada</Pill>

type Props = {
  sale: PosSale
  actions: SaleActions
  label: string
  /** Whether the button is in the footer of the sale's drawer, where buttons have their normal height. */
  inFooter?: boolean
}

/** The button that invoices a sale or, if the sale is already invoiced, a link to the invoicing page. */
export function InvoiceAction({ sale, actions, label, inFooter, linkLabel }: Props & { linkLabel: string }) {
  if (sale.invoiceId) {
    return (
      <Link to="/facturacion" className={buttonVariants({ variant: 'ghost', className: 'text-accent' })}>
        {linkLabel}
      </Link>
    )
  }
  if (!actions.editable || !isSaleCompleted(sale)) return null
  return (
    <WriteButton
      disappears
      compact={!inFooter}
      writes={actions.writes}
      name={`invoice ${sale.id}`}
      busyLabel="Preparando…"
      onClick={() => actions.invoice(sale)}
    >
      {label}
    </WriteButton>
  )
}

export function VoidAction({ sale, actions, label, inFooter }: Props) {
  if (!actions.editable || !isSaleCompleted(sale)) return null
  return (
    <WriteButton
      disappears
      compact={!inFooter}
      variant={inFooter ? 'danger' : 'outline'}
      writes={actions.writes}
      name={`void ${sale.id}`}
      className={inFooter ? 'mr-auto' : 'text-bad'}
      onClick={() => actions.voidSale(sale)}
    >
      {label}
    </WriteButton>
  )
}
