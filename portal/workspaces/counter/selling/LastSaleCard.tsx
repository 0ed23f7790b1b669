import { useEffect, useState } from 'react'
import { joinWithDots } from '#base/text.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { ReceiptIcon } from '#locale/brivokUiIcons.ts'
import type { Cents } from '#locale/money.ts'
import { centsToMoney } from '../../shared/figures.ts'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { isCompleted, type PosSale } from '../records.ts'
import { InvoiceAction, SalePill } from '../sales/saleControls.tsx'
import type { SaleActions } from '../sales/useSaleActions.ts'
import { PrintedTicket } from './PrintedTicket.tsx'

type Props = { sale: PosSale; actions: SaleActions; onDone: () => void }

export function LastSaleCard({ sale, actions, onDone }: Props) {
  const formatAmount = (cents: Cents) => centsToMoney(cents, sale.moneda)
  // Render the printed ticket only while printing. Its styles hide the rest of the page from every printout.
  const [printing, setPrinting] = useState<object>()
  useEffect(() => {
    if (!printing) return
    const listening = new AbortController()
    const { signal } = listening
    const removeTicket = () => setPrinting(undefined)
    // iPhones and iPads fire `afterprint` while their print dialog is still open, and render the page again when the
    // user chooses a printer. The next input reaches the page only after the dialog has closed.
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
        {!isCompleted(sale) && <SalePill sale={sale} />}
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
