import { useQuery } from '@tanstack/react-query'
import { isNotFound } from '#core/api/errors.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import { useCurrentUser } from '#core/session.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { FailedState } from '#kit/loading/ScreenState.tsx'
import { TableSkeleton } from '#kit/loading/TableSkeleton.tsx'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { FetchError } from '../parts/FetchError.tsx'
import { InvoiceSheet } from './InvoiceSheet.tsx'
import type { InvoiceSheetProps } from './InvoiceSheetHeader.tsx'

const POLL_MS = 5000

const OTHER_COMPANY_HINT = 'Puede ser de otra de tus empresas: elegí «Todas las empresas» arriba.'

/**
 * Shows an invoice and keeps refetching it. If a refetch fails, the sheet stays with everything that was typed into it.
 */
export function InvoiceLoader({ id, ...sheet }: Omit<InvoiceSheetProps, 'invoice'> & { id: string }) {
  const invoice = useQuery({
    queryKey: ['invoicing', 'invoice', id],
    queryFn: () => invoicingApi.get(id),
    staleTime: 0,
    refetchInterval: ({ state }) => (state.data ? POLL_MS : false),
  })
  const { empresa, empresas = [] } = useCurrentUser() ?? {}
  const mayBeOfOther = empresa && empresas.length > 1 && isNotFound(invoice.error)

  if (invoice.data) {
    return (
      <>
        <FetchError query={invoice} lead="No pudimos actualizar el comprobante." />
        <InvoiceSheet invoice={invoice.data} {...sheet} />
      </>
    )
  }
  return invoice.error ? (
    <TitledCard title="No pudimos abrir el comprobante" description={mayBeOfOther && OTHER_COMPANY_HINT}>
      <FailedState error={invoice.error} onRetry={invoice.refetch}>
        <ActionButton onClick={sheet.onBack}>Volver a comprobantes</ActionButton>
      </FailedState>
    </TitledCard>
  ) : (
    <TitledCard title="Abriendo comprobante…">
      <TableSkeleton className="rounded-none border-0" />
    </TitledCard>
  )
}
