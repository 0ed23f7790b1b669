import { Link } from 'react-router'
import { path } from '#core/api/path.ts'
import { buttonVariants } from '#core/ui/Button.tsx'

export const invoiceUrl = (id: string) => path`/facturacion?invoice=${id}`

export const InvoiceLink = ({ id }: { id: string }) => (
  <Link to={invoiceUrl(id)} className={buttonVariants({ size: 'sm', variant: 'ghost', className: 'text-accent' })}>
    Ver comprobante
  </Link>
)
