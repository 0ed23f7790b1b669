import { useEffect, useState } from 'react'
import { joinWithDots } from '#base/text.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { ReceiptIcon } from '#locale/brivokUiIcons.ts'
import type { Cents } from '#locale/money.ts'
import { centsToMoney } from '../../shared/figures.ts'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { isSaleCompleted, type PosSale } from '../records.ts'
import { InvoiceAction, SaleStatePill } from '../sales/saleControls.tsx'
import type { SaleActions } from '../sales/useSaleActions.ts'
import { PrintedTicket } from './PrintedTicket.tsx'

type Props = { sale: PosSale; actions: SaleActions; onDone: () => void }

export function LastSaleCard({ sale, actions, onDone }: Props) {
  const formatAmount = (cents: Cents) => centsToMoney(cents, sale.moneda)
  // Render the printed ticket only while printing, because its styles hide the rest of the page from every printout.
  const [printing, setPrinting] = useState<object>()
  useEffect(() => {
    if (!printing) return
    const listening = new AbortController()
    const { signal } = listening
    const removeTicket = () => setPrinting(undefined)
    // On iPhones and iPads, `afterprint` fires while the print dialog is still open, and the page may be rendered again
    // for printing. Remove the ticket at the next input, which is only possible after the dialog has closed.
    const removeAtNextInput = () => {
      for (const type of ['pointermove', 'pointerdown', 'keydown'])
        window.addEventListener(type, removeTicket, { signal })
    }
    window.addEventListener('afterprint', removeAtNextInput, { signal })
    window.print()
    return () => listening.abort()
  }, [printing])

  function print() {
    onDone()
    setPrinting({})
  }

  return (
    <TitledCard
      title={`Último comprobante: Venta #${sale.numero}`}
      description={joinWithDots(
        sale.clienteNombre,
        `Total ${formatAmount(sale.totalCentavos)}`,
        sale.vueltoCentavos > 0 && `Vuelto ${formatAmount(sale.vueltoCentavos)}`,
      )}
      // In a single column, show this card last, so that the ticket directly follows the products.
      className="@max-xl:order-last"
    >
      <div className="flex flex-wrap items-center gap-2 px-4.5 pb-4">
        {!isSaleCompleted(sale) && <SaleStatePill sale={sale} />}
        <InvoiceAction sale={sale} actions={actions} label="Facturar con ARCA" linkLabel="Ver en Facturación" />
        <ActionButton onClick={print}>
          <ReceiptIcon />
          Imprimir ticket
        </ActionButton>
      </div>
      {printing && <PrintedTicket sale={sale} />}
    </TitledCard>
  )
}
