/*
 * Fetches one row of an import batch and shows its customer, voucher, items, taxes and source
 * total, with fallback texts for an unread address, VAT rate or currency. The focus moves into the
 * card on mount, the scroll waits until the query settles, and closing gives the focus back before
 * telling the parent.
 */
import { useQuery } from '@tanstack/react-query'
import { useEffect, useRef } from 'react'
import { joinWithDots } from '#base/text.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import type { VoucherType } from '#core/api/invoicing/setupRecords.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { Warning } from '#kit/actions/Warning.tsx'
import { EmptyState, ScreenState } from '#kit/loading/ScreenState.tsx'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { ItemAndTaxList } from '../bulk/ItemAndTaxList.tsx'
import { formatAmount } from '../invoice/amounts.ts'
import { findVoucherType } from '../invoice/vouchers.ts'

type Props = { batchId: string; position: number; types: VoucherType[]; onClose: () => void }

/**
 * The details of a row. The card opens below a long table, so it takes the focus, and returns it to the row when
 * closed.
 */
export function ImportRowCard({ batchId, position, types, onClose }: Props) {
  const row = useQuery({
    queryKey: ['invoicing', 'import-row', batchId, position],
    queryFn: () => invoicingApi.importRow(batchId, position),
  })
  const box = useRef<HTMLDivElement>(null)
  // Read during the first render, before the effect below moves the focus, so it holds the element
  // that was active when the card opened. `useRef` ignores its argument on later renders.
  const opener = useRef(document.activeElement)
  const { isPending } = row
  // The card grows when its content arrives, so it scrolls at that point. `isPending` also turns
  // false on a failure, which brings the error into view too.
  useEffect(() => {
    if (!isPending) box.current?.scrollIntoView({ block: 'nearest' })
  }, [isPending])
  // The empty dependency list keeps a refetch from taking the focus again while the user moves
  // through the card.
  useEffect(() => box.current?.focus(), [])

  function close() {
    if (opener.current instanceof HTMLElement) opener.current.focus()
    onClose()
  }

  // Without a currency the total is not formatted, because `formatAmount` would fall back to ARS
  // and present a guess as a fact.
  return (
    <div ref={box} tabIndex={-1} className="outline-none">
      <TitledCard
        title={`Detalle de la fila ${position}`}
        action={<ActionButton onClick={close}>Cerrar detalle</ActionButton>}
      >
        <ScreenState query={row} loading={<EmptyState>Cargando conceptos…</EmptyState>}>
          {(detail) => (
            <div className="wrap-anywhere grid grid-cols-1 gap-3 px-4.5 pb-4.5">
              <div className="text-compact text-muted">
                <p className="font-semibold text-body text-ink">{joinWithDots(detail.customer, detail.document)}</p>
                <p>{joinWithDots(findVoucherType(types, detail.type).name, detail.reference)}</p>
                <p>{detail.address || 'Domicilio por revisar'}</p>
              </div>
              <ItemAndTaxList
                items={detail.items}
                taxes={detail.taxes}
                currency={detail.currency}
                unknownVat="IVA por revisar"
              />
              <p className="figures text-right font-semibold">
                {`Total de la fuente: ${detail.currency ? formatAmount(detail.totalCents, detail.currency) : 'Por revisar'}`}
              </p>
              {detail.error && <Warning>{detail.error}</Warning>}
            </div>
          )}
        </ScreenState>
      </TitledCard>
    </div>
  )
}
