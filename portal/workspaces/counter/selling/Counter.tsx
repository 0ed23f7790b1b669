import { startTransition, useCallback, useEffect, useState } from 'react'
import type { StockProduct } from '../../shared/inventory/records.ts'
import type { CashShift, PosSale } from '../records.ts'
import type { SaleActions } from '../sales/useSaleActions.ts'
import { LastSaleCard } from './LastSaleCard.tsx'
import { SearchCard } from './SearchCard.tsx'
import { TicketCard } from './TicketCard.tsx'
import type { ChangeLines } from './TicketLines.tsx'
import { afterSale, BLANK_TICKET, saleOf, withProduct } from './ticket.ts'
import { useCharge } from './useCharge.ts'
import { useScannerFocus } from './useScannerFocus.ts'

type Props = {
  shift: CashShift
  sales?: PosSale[]
  actions: SaleActions
  /** Whether products wait to be charged. */
  onPending: (pending: boolean) => void
}

/** In a low window the page's title gives its room to the ticket's lines. */
function takeTheRoom(counter: HTMLElement | null) {
  if (window.innerHeight < 850) counter?.scrollIntoView({ block: 'start' })
}

export function Counter({ shift, sales, actions, onPending }: Props) {
  const { writes, lastSale } = actions
  const [ticket, setTicket] = useState(BLANK_TICKET)
  const { box, backToSearch } = useScannerFocus()
  const pending = ticket.lines.length > 0
  // The scanned line is drawn ahead of the page round it.
  useEffect(() => startTransition(() => onPending(pending)), [pending, onPending])

  const changeLines = useCallback<ChangeLines>(
    (change) => setTicket((held) => ({ ...held, lines: change(held.lines) })),
    [],
  )
  const add = useCallback((product: StockProduct) => changeLines((lines) => withProduct(lines, product)), [changeLines])

  const charge = useCharge(writes, sales, (sale, items) => {
    actions.sold(sale)
    setTicket((held) => afterSale(held, items))
  })

  return (
    <div
      ref={takeTheRoom}
      className="grid scroll-mt-14 items-start gap-4 @4xl:grid-cols-[minmax(0,1fr)_27rem] @xl:grid-cols-[minmax(0,1fr)_21rem]"
    >
      <div className="flex min-w-0 flex-col gap-4 @max-xl:contents">
        <SearchCard
          box={box}
          currency={shift.moneda}
          lastSale={lastSale?.id}
          noticed={Boolean(writes.notice || writes.error)}
          onAdd={add}
          onDone={backToSearch}
        />
        {lastSale && <LastSaleCard sale={lastSale} actions={actions} onDone={backToSearch} />}
      </div>
      <TicketCard
        ticket={ticket}
        lastSale={lastSale}
        currency={shift.moneda}
        writes={writes}
        editable={actions.editable}
        onChange={(some) => setTicket((held) => ({ ...held, ...some }))}
        onLines={changeLines}
        onDone={backToSearch}
        onCharge={() => {
          backToSearch()
          charge(saleOf(ticket, shift.id))
        }}
      />
    </div>
  )
}
