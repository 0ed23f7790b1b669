import { useCallback } from 'react'
import { type Store, useStore } from '#base/store.ts'
import type { StockProduct } from '../../shared/inventory/records.ts'
import type { Writes } from '../../shared/page/useWrites.ts'
import type { CashShift, PosSale } from '../records.ts'
import type { SaleActions } from '../sales/useSaleActions.ts'
import { LastSaleCard } from './LastSaleCard.tsx'
import { SearchCard } from './SearchCard.tsx'
import { TicketCard } from './TicketCard.tsx'
import type { ChangeLines } from './TicketLines.tsx'
import { addProduct, type Ticket } from './ticket.ts'
import { useCharge } from './useCharge.ts'
import { useFocusSearchOnTyping } from './useFocusSearchOnTyping.ts'

type Props = { ticket: Store<Ticket>; shift: CashShift; sales?: PosSale[]; writes: Writes; actions: SaleActions }

/**
 * Classes that place the assistant below the products, so that it does not cover the ticket and its charge button. While
 * the column of the products is narrower than a phone, the assistant keeps the full width, because its answers and
 * attached files would not fit.
 */
export const BESIDE_TICKET =
  '@container pointer-events-none absolute inset-0 z-19 @min-[42rem]:*:right-88 @min-[59rem]:*:right-112'

/**
 * In a low window, scrolls past the title of the page to make room for the ticket. The minimum height of the counter
 * makes the page long enough for this.
 */
function scrollPastTitle(counter: HTMLElement | null) {
  if (window.innerHeight < 850) counter?.scrollIntoView({ block: 'start' })
}

export function Counter({ ticket, shift, sales, writes, actions }: Props) {
  const { lastSale } = actions
  const currentTicket = useStore(ticket)
  const { searchInput, focusSearchAfterStep } = useFocusSearchOnTyping()
  const { charge, handleAnswer } = useCharge(ticket, writes, actions, sales)

  const changeLines = useCallback<ChangeLines>(
    (change) =>
      ticket.update((before) => {
        const lines = change(before.lines)
        // If the ticket is emptied, the next product belongs to another customer. Forget the earlier charge, whose
        // outcome may be unknown.
        return { ...before, lines, charge: lines.length ? before.charge : undefined }
      }),
    [ticket],
  )
  const add = useCallback((product: StockProduct) => changeLines((lines) => addProduct(lines, product)), [changeLines])

  return (
    <div
      ref={scrollPastTitle}
      className="grid min-h-[min(100dvh-13rem,34rem)] scroll-mt-14 items-start gap-4 @4xl:grid-cols-[minmax(0,1fr)_27rem] @xl:grid-cols-[minmax(0,1fr)_21rem]"
    >
      <div className="flex min-w-0 flex-col gap-4 @max-xl:contents">
        <SearchCard
          searchInput={searchInput}
          currency={shift.moneda}
          lastSaleId={lastSale?.id}
          hasMessageAbove={[writes, actions.writes].some(({ notice, error }) => notice || error)}
          onAdd={add}
          onDone={focusSearchAfterStep}
        />
        {lastSale && <LastSaleCard sale={lastSale} actions={actions} onDone={focusSearchAfterStep} />}
      </div>
      <TicketCard
        ticket={currentTicket}
        currency={shift.moneda}
        writes={writes}
        editable={actions.editable}
        onChange={(changes) => ticket.update((before) => ({ ...before, ...changes }))}
        onChangeLines={changeLines}
        onDone={focusSearchAfterStep}
        onCharge={() => {
          focusSearchAfterStep()
          charge(shift)
        }}
        onAnswer={handleAnswer}
      />
    </div>
  )
}
