import { useRef } from 'react'
import { ignoreDoubleClick } from '#base/clicks.ts'
import type { Store } from '#base/store.ts'
import { isOutcomeUnknown } from '#core/api/errors.ts'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { centsToMoney } from '../../shared/figures.ts'
import type { Writes } from '../../shared/page/useWrites.ts'
import { posApi } from '../posApi.ts'
import { type CashShift, isShiftOpen, type PosSale } from '../records.ts'
import type { SaleActions } from '../sales/useSaleActions.ts'
import { type Charge, findMatchingSale, type Ticket, ticketForNextCustomer, toNewSale } from './ticket.ts'

const saleChargedMessage = ({ numero, totalCentavos, moneda }: PosSale) =>
  `Venta #${numero} cobrada por ${centsToMoney(totalCentavos, moneda)}. Stock descontado.`

const confirmSecondCharge = () =>
  confirmDialog({
    title: 'Quizás este ticket ya se cobró',
    message:
      'No sabemos si el cobro anterior de este ticket quedó registrado: por ahora no aparece. Fijate en «Ventas del turno» antes de cobrar de nuevo, para no registrarlo dos veces.',
    confirm: 'Cobrar de nuevo',
  })

/**
 * Charges the ticket. After a lost response, and again before the next attempt, searches for a recorded sale with the
 * same data. It may belong to a colleague's customer, so the cashier is asked whether it is the sale of this ticket.
 */
export function useCharge(
  ticket: Store<Ticket>,
  writes: Writes,
  { setLastSale, writes: saleWrites }: SaleActions,
  sales: PosSale[] | undefined,
) {
  // The ids of the sales that were charged here. `sales` may not contain the latest ones yet, because the list is
  // refetched in the background.
  const chargedIds = useRef(new Set<string>())

  function finishCharge(sale: PosSale, sent: Ticket) {
    chargedIds.current.add(sale.id)
    ticket.update((current) => ticketForNextCustomer(current, sent))
    setLastSale(sale)
    return sale
  }

  const replaceCharge = (charge: Charge, replacement?: Charge) =>
    ticket.update((current) => (current.charge === charge ? { ...current, charge: replacement } : current))

  async function lookForSale(charge: Charge) {
    const found = findMatchingSale(await posApi.ventas(charge.sale.shiftId), charge)
    replaceCharge(charge, { ...charge, found })
    return found
  }

  async function sendCharge(shift: CashShift) {
    if (!isShiftOpen(shift)) throw new Error('Abrí un turno de caja antes de cobrar.')
    const { charge: earlier, ...sent } = ticket.get()
    if (earlier && ((await lookForSale(earlier)) || !(await confirmSecondCharge()))) return
    const charge: Charge = {
      sent,
      sale: toNewSale(sent, shift.id),
      excludedIds: new Set([
        ...(sales ?? []).map(({ id }) => id),
        ...chargedIds.current,
        ...(earlier?.excludedIds ?? []),
      ]),
    }
    ticket.update((current) => ({ ...current, charge }))
    try {
      return finishCharge(await posApi.registrarVenta(charge.sale), sent)
    } catch (error) {
      if (isOutcomeUnknown(error)) await lookForSale(charge).catch(() => undefined)
      else replaceCharge(charge, earlier)
      throw error
    }
  }

  return {
    charge(shift: CashShift) {
      saleWrites.dismiss()
      return writes.run(
        'sale',
        () => sendCharge(shift),
        (sale) => (sale ? saleChargedMessage(sale) : ''),
        undefined,
        // Do not let the next customer wait until the lists are refetched.
        { safeToRepeat: true, refreshInBackground: true },
      )
    },
    /** Finishes the charge if the cashier recognizes the found sale. Otherwise, the ticket can be charged again. */
    handleAnswer(charge: Charge, found: PosSale, isSameSale: boolean) {
      // Ignore a double click. The charge button reappears in this place, and the second click would charge the ticket
      // again.
      ignoreDoubleClick()
      if (isSameSale) writes.showNotice(saleChargedMessage(finishCharge(found, charge.sent)))
      else
        replaceCharge(charge, { ...charge, found: undefined, excludedIds: new Set(charge.excludedIds).add(found.id) })
    },
  }
}
